// The file of launch-speed tables, little-endian: the number of members of the whole (1), the
// number of entries (4 bytes), and for each entry the number of its members (4), angle and height
// (8 bytes each), and two lists of 8-byte numbers, distances and speeds, behind their lengths (4
// bytes).
#include <algorithm>
#include <stdexcept>

#include "match/tuning/height_speed_table.h"

namespace {

constexpr int Absent = 255;  // in place of a number of members; a list has the length -1

class Writer {
  public:
    template <class T>
    void Write(T value) {
        for (std::size_t i = 0; i < sizeof(T); ++i)
            bytes.push_back(static_cast<std::byte>(static_cast<std::uint64_t>(value) >> 8 * i));
    }
    void Write(const std::vector<Fix64>& list) {
        Write(static_cast<std::int32_t>(list.size()));
        for (const Fix64 value : list) Write(value.GetRaw());
    }

    std::vector<std::byte> bytes;
};

class Reader {
  public:
    explicit Reader(std::span<const std::byte> bytes) : rest_(bytes) {}

    template <class T>
    T Read() {
        if (rest_.size() < sizeof(T)) throw std::runtime_error("it ends too early");
        std::uint64_t value = 0;
        for (std::size_t i = 0; i < sizeof(T); ++i)
            value |= std::to_integer<std::uint64_t>(rest_[i]) << 8 * i;
        rest_ = rest_.subspan(sizeof(T));
        return static_cast<T>(value);
    }
    int ReadMembers(int most) {
        const int members = Read<std::uint8_t>();
        if (members > most && members != Absent)
            throw std::runtime_error("a record has too many members");
        return members;
    }
    // No longer than what is left can hold; an absent list is an empty one.
    int ReadLength(std::size_t elementSize) {
        const auto length = Read<std::int32_t>();
        if (length < -1 ||
            (length > 0 && rest_.size() / elementSize < static_cast<std::size_t>(length)))
            throw std::runtime_error("a list is longer than the file");
        return std::max(length, 0);
    }
    Fix64 ReadNumber() { return Fix64::FromRaw(Read<std::int64_t>()); }
    std::vector<Fix64> ReadList() {
        std::vector<Fix64> list(ReadLength(sizeof(std::int64_t)));
        for (Fix64& value : list) value = ReadNumber();
        return list;
    }

  private:
    std::span<const std::byte> rest_;
};

}  // namespace

std::vector<std::byte> HeightSpeedTableManager::ToBinary() const {
    Writer writer;
    writer.Write(std::uint8_t{1});
    writer.Write(static_cast<std::int32_t>(
        std::ranges::count_if(tables_, &HeightSpeedTableBuilder::IsDone)));
    for (const HeightSpeedTableBuilder& table : tables_) {
        if (!table.IsDone()) continue;
        writer.Write(std::uint8_t{4});
        writer.Write(table.Angle().GetRaw());
        writer.Write(table.StartHeight().GetRaw());
        writer.Write(table.distances);
        writer.Write(table.speeds);
    }
    return std::move(writer.bytes);
}

std::string HeightSpeedTableManager::LoadBinary(std::span<const std::byte> bytes) try {
    Reader reader(bytes);
    std::vector<HeightSpeedTableBuilder> tables;
    const int members = reader.ReadMembers(1);
    if (members == Absent) return "the file is empty";
    const int count = members == 1 ? reader.ReadLength(1) : 0;
    for (int i = 0; i < count; ++i) {
        const int present = reader.ReadMembers(4);
        if (present == Absent) continue;
        const Fix64 angle = present > 0 ? reader.ReadNumber() : 0;
        const Fix64 startHeight = present > 1 ? reader.ReadNumber() : 0;
        std::vector<Fix64> distances, speeds;
        if (present > 2) distances = reader.ReadList();
        if (present > 3) speeds = reader.ReadList();
        Add(tables, {angle, startHeight, std::move(distances), std::move(speeds)});
    }
    tables_ = std::move(tables);
    return {};
} catch (const std::runtime_error& error) {
    return error.what();
}
