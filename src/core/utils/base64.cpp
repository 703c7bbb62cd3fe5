/*
 * Decodes Base64 by regrouping 6-bit characters into bytes, and returns an empty string if the
 * decoder rejects a character.
 */
#include "core/utils/base64.h"

#include <boost/archive/iterators/binary_from_base64.hpp>
#include <boost/archive/iterators/transform_width.hpp>

std::string FromBase64(std::string text) {
    using namespace boost::archive::iterators;
    using Bytes = transform_width<binary_from_base64<std::string::const_iterator>, 8, 6>;

    text.erase(text.find_last_not_of('=') + 1);
    // Rounds down to whole bytes: "QUI=" leaves 3 characters, or 18 bits, which give 2 bytes.
    const std::size_t size = text.size() * 6 / 8;
    std::string bytes;
    try {
        Bytes next(text.cbegin());
        while (bytes.size() < size) bytes += *next++;
    } catch (const dataflow_exception&) {
        return "";
    }
    return bytes;
}
