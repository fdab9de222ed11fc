/*
 * Opens a pop-up by its number, unless the map already has a child of that name.
 */
#include "game/events/map_popups.h"

#include "game/events/hub.h"

void openMapPopUp(std::span<const MapPopUp> rows, engine::Node& map, ELayers layer) {
    const MapPopUp* row = rowOf(rows, static_cast<int>(layer));
    if (row && !map.child(row->name)) row->open(map, row->name);
}
