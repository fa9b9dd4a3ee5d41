#include "content/generator/buildings/buildings.hpp"

#include "content/generator/buildings/kit_files.hpp"
#include "content/generator/buildings/prop_files.hpp"
#include "content/generator/buildings/room_props.hpp"
#include "content/generator/buildings/skin_files.hpp"
#include "content/generator/buildings/sprite_files.hpp"

namespace Orvessa::Keepwright::Content {

void GenerateBuildings(Output& output) {
    Models::WriteKit(output);
    Models::WriteSprites(output);
    Models::WriteWallFamilies(output);
    Models::WriteTierMap(output);
    Models::WritePropAtlas(output);
    Models::WriteRoomProps(output);
}

}  // namespace Orvessa::Keepwright::Content
