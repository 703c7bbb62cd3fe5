/*
 * Converts an ItemCount to and from a list of two numbers. Reading fills a temporary array first,
 * so a failure leaves the value unchanged.
 */
#include "local_server/player_progress.h"

#include <array>

#include "engine/files/records.h"

namespace server {

bool ReadJson(engine::RecordReader& reader, const engine::Json& json, ItemCount& value) {
    std::array<int, 2> numbers{};
    if (!reader.Read(json, numbers)) return false;
    value = {numbers[0], numbers[1]};
    return true;
}

void WriteJson(engine::Json& json, const ItemCount& value) {
    engine::ToJson(json, std::array{value.item, value.count});
}

}  // namespace server
