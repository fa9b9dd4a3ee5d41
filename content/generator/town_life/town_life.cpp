#include "content/generator/town_life/town_life.hpp"

#include "content/generator/town_life/animals.hpp"
#include "content/generator/town_life/belongings.hpp"
#include "content/generator/town_life/birds.hpp"
#include "content/generator/town_life/flags.hpp"
#include "content/generator/town_life/flat_people.hpp"
#include "content/generator/town_life/townspeople.hpp"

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
