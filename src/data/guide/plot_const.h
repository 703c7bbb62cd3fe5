// The colours with which a story shows its speakers.
#pragma once

#include <array>

#include "engine/scene/math.h"

struct PlotConst {
    enum class TalkType : int { self, voiceover, other };

    // The background colours of the speech bubble and of the speaker's name. The index is the
    // column Color of the table PlotContent.
    static constexpr std::array<engine::Color, 3> type2HeadColor = {
        {{0.937f, 0.906f, 0.902f, 1}, {1, 0.584f, 0.584f, 1}, {0.408f, 0.596f, 0.894f, 1}}};
    static constexpr std::array<engine::Color, 3> type2NameColor = {
        {{0.192f, 0.161f, 0.047f, 1}, {1, 0.584f, 0.584f, 1}, {0.408f, 0.596f, 0.894f, 1}}};
};
