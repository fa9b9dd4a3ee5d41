/*
 * Passes one output through six writers, people first and animals last; they return nothing, so
 * that output is all they share here.
 */
#include "content/generator/town_life/town_life.hpp"

#include "content/generator/families.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateTownLife(Output& output) {
    Models::Figures::WriteTownspeople(output);
    Models::Figures::WriteFlatPeople(output);
    Models::WriteBelongings(output);
    Models::WriteFlags(output);
    Models::WriteBirds(output);
    Models::WriteAnimals(output);
}

}  // namespace Orvessa::Keepwright::Content
