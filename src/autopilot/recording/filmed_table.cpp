/*
 * Takes a picture at each Add and gathers a row under the same running count, then saves the rows
 * beside the pictures.
 */
#include "autopilot/recording/filmed_table.hpp"

namespace Orvessa::Keepwright {

FilmedTable::FilmedTable(Autopilot& run, std::string_view folder, std::string_view columns,
                         Look look)
    : run_(run),
      pictures_(run.PathFor(folder), {.digits = look.digits, .jpegQuality = look.jpegQuality}),
      rows_(columns.empty() ? "" : fmt::format("fi,{}\n", columns)) {
    if (look.pictures) {
        step_.emplace(kStep);
    }
}

void FilmedTable::Add(std::string_view row) {
    // `step_` also marks that pictures are wanted; without it, only the row is added.
    if (step_) {
        run_.Capture(pictures_);
    }
    rows_ += fmt::format("{},{}\n", count_, row);
    ++count_;
}

void FilmedTable::End(std::string_view table) {
    step_.reset();
    Save(table, rows_);
}

void FilmedTable::Save(std::string_view name, std::string_view text) const {
    run_.Save(pictures_.Folder() / name, text);
}

}  // namespace Orvessa::Keepwright
