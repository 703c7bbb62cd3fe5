// Converts structs with BOOST_DESCRIBE to bytes and back, in the format of engine/files/packed.h.
#pragma once

#include "core/utils/memory_buffer.h"
#include "engine/files/packed.h"

struct BinarySerializeHelper {
    template <class T>
    static std::vector<std::byte> Serialize(const T& object) {
        return engine::Pack(object);
    }
    template <class T>
    static void Serialize(const T& object, MemoryBuffer& buffer) {
        buffer.Write(engine::Pack(object));
    }

    // Reads `count` bytes, starting at `index`, into `object`. If the bytes are invalid, returns an
    // error message and leaves the object unchanged. Throws if the range lies outside of the bytes.
    template <class T>
    static std::string Deserialize(std::span<const std::byte> bytes, std::size_t index,
                                   std::size_t count, T& object) {
        if (index > bytes.size() || count > bytes.size() - index)
            throw std::out_of_range("Deserialize: the range lies outside of the bytes");
        return engine::Unpack(bytes.subspan(index, count), object);
    }
    // Reads the bytes from the current position to the end of the buffer.
    template <class T>
    static std::string Deserialize(MemoryBuffer& buffer, T& object) {
        return engine::Unpack(buffer.GetSpan(), object);
    }
    template <class T>
    static engine::Result<T> Deserialize(std::span<const std::byte> bytes) {
        engine::Result<T> result;
        result.error = engine::Unpack(bytes, result.value);
        return result;
    }
};
