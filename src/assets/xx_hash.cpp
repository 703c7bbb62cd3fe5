/*
 * Passes strings to xxHash in one call and streams in chunks, so a large file is never held in
 * memory as a whole. Both ways give the same hash for the same bytes and seed.
 */
#include "assets/xx_hash.h"

#include <xxhash.h>

#include <istream>

namespace {

template <class State, class Update>
void Feed(std::istream& stream, State* state, Update update) {
    char chunk[32768];
    // The last read comes up short and ends the loop, but its bytes are still counted: 40000 bytes
    // arrive as 32768 and 7232. A stream that has already failed gives the hash of empty input.
    while (stream) {
        stream.read(chunk, sizeof chunk);
        update(state, chunk, static_cast<std::size_t>(stream.gcount()));
    }
}

}  // namespace

std::uint64_t XXHash::Hash64(std::string_view block, std::uint64_t seed) {
    return XXH64(block.data(), block.size(), seed);
}

std::uint64_t XXHash::Hash64(std::istream& stream, std::uint64_t seed) {
    // The pointer frees the state even if reading the stream throws.
    const std::unique_ptr<XXH64_state_t, decltype(&XXH64_freeState)> state(XXH64_createState(),
                                                                           XXH64_freeState);
    XXH64_reset(state.get(), seed);
    Feed(stream, state.get(), XXH64_update);
    return XXH64_digest(state.get());
}

std::uint32_t XXHash::Hash32(std::string_view block, std::uint32_t seed) {
    return XXH32(block.data(), block.size(), seed);
}

std::uint32_t XXHash::Hash32(std::istream& stream, std::uint32_t seed) {
    const std::unique_ptr<XXH32_state_t, decltype(&XXH32_freeState)> state(XXH32_createState(),
                                                                           XXH32_freeState);
    XXH32_reset(state.get(), seed);
    Feed(stream, state.get(), XXH32_update);
    return XXH32_digest(state.get());
}
