/*
 * Unpacks a flat sequence of 64-bit words into the records of one match state.
 * GameInfo::CreateByLongs() cuts the sequence into fixed slices and passes each to the matching
 * record, which counts its words from 0. Missing words read as zero, so short input gives default
 * values instead of a failure.
 */
#include "match/records/game_info.h"

#include <algorithm>

namespace {

using Words = std::span<const std::int64_t>;

Words Slice(Words words, std::size_t start, std::size_t count) {
    // Clamping start first keeps the subtraction below from wrapping around. A start past the end
    // gives an empty slice.
    start = std::min(start, words.size());
    return words.subspan(start, std::min(count, words.size() - start));
}

std::int64_t Word(Words words, std::size_t index) {
    return index < words.size() ? words[index] : 0;
}

Fix64 Number(Words words, std::size_t index) {
    return Fix64::FromRaw(Word(words, index));
}

// Returns the zero vector if one of the three coordinates is missing.
Fix64_3 Point(Words words, std::size_t index) {
    if (words.size() < index + 3) return {};
    return {Number(words, index), Number(words, index + 1), Number(words, index + 2)};
}

bool Bit(std::int64_t word, int bit) {
    return (word >> bit & 1) != 0;
}

}  // namespace

BadmintonInfo BadmintonInfo::CreateByLongs(Words words) {
    return {Point(words, 0), Point(words, 3), Number(words, 6), Word(words, 7) != 0};
}

HitInfo HitInfo::CreateByLongs(Words words) {
    HitInfo info;
    info.speed = Number(words, 0);
    info.heightAngle = Number(words, 1);
    info.launchDirection = Number(words, 2);
    info.velocity = Point(words, 3);
    // The low 5 bits hold the shot type and the rest the actor: 67 gives type 3 and actor 2.
    info.shotType = static_cast<ShotType>(Word(words, 6) & 31);
    info.hitActorID = Word(words, 6) >> 5;
    return info;
}

StatisticsInfo StatisticsInfo::CreateByLongs(Words words) {
    const auto score = static_cast<int>(Word(words, 0));
    return {score, score};
}

ActorFrameInfo ActorFrameInfo::CreateByLongs(Words words) {
    if (words.size() < 2) return {};
    ActorFrameInfo info;
    info.position = {Number(words, 0), Number(words, 1)};
    info.hp = Number(words, 2);
    info.maxHp = Number(words, 3);
    // Unlike the other numbers, these two are converted from whole words, not from raw Fix64
    // values.
    if (words.size() >= 6) info.target = {Fix64(words[4]), Fix64(words[5])};
    info.stunnedTime = Number(words, 6);
    info.actorID = Word(words, 7) & 31;
    info.isRunning = Bit(Word(words, 7), 5);
    info.isStunned = Bit(Word(words, 7), 6);
    return info;
}

GameInfo GameInfo::CreateByLongs(Words words) {
    const std::int64_t head = Word(words, 0);
    GameInfo info;
    info.gameState = static_cast<GameState>(head & 31);
    info.isHit = Bit(head, 8);
    info.waitTime = Number(words, 1);
    info.badmintonInfo = BadmintonInfo::CreateByLongs(Slice(words, 2, 8));
    info.hitInfo = HitInfo::CreateByLongs(Slice(words, 10, 7));
    info.statisticsInfo = StatisticsInfo::CreateByLongs(Slice(words, 17, 1));
    // Bits 5 to 7 hold the count, so it is at most 7. A head of 322 means state 2, two actors and
    // isHit; the second actor starts at word 26.
    const auto actors = static_cast<std::size_t>(head >> 5 & 7);
    for (std::size_t i = 0; i < actors; ++i)
        info.actorInfoList.push_back(ActorFrameInfo::CreateByLongs(Slice(words, 18 + 8 * i, 8)));
    return info;
}
