// The colours and sizes of the whole interface, as templates and texts name them. `Low` is the
// lower end of a gradient, `Lip` the edge below a button, `Text` what is written on it.
#include "engine/scene/template_words.h"

static const bool definedColors = engine::DefineColors({
    // What informs lies on night, what is pressed on paper or in colour.
    {"night", 0x12303A},
    {"nightText", 0xC9DEDD},
    {"nightNote", 0x9FC4C4},
    {"teal", 0x2A5A66},
    {"tealLow", 0x1D4550},
    {"paper", 0xF4F8F7},
    {"white", 0xFFFFFF},
    {"mist", 0xE3ECEB},
    {"line", 0xD5E0DF},
    {"ink", 0x26363D},
    {"grey", 0x5B6C74},
    {"dim", 0x0B1C23},
    // Buttons: the one thing to do next, what takes or buys, what is free or done, all else.
    {"main", 0x3BA697},
    {"mainLow", 0x2F8F83},
    {"mainLip", 0x1F6E65},
    {"mainText", 0xFFFFFF},
    {"gain", 0xFFCB5C},
    {"gainLow", 0xF2B33D},
    {"gainLip", 0xC98A1E},
    {"gainText", 0x5A3A08},
    {"leaf", 0x6BD5A3},
    {"leafLow", 0x4CC38A},
    {"leafLip", 0x33996A},
    {"leafText", 0x0F3B2B},
    {"quiet", 0xDCE8E6},
    {"quietText", 0x1D4550},
    {"off", 0xDCE3E4},
    {"offText", 0x8A999F},
    // Signs.
    {"red", 0xE04B50},
    {"coral", 0xEF7156},
    {"blue", 0x4A86E8},
    {"violet", 0x9B6BE0},
    {"sun", 0xFFD166},
});

static const bool definedSizes = engine::DefineSizes({
    {"note", 20},
    {"label", 22},
    {"second", 26},
    {"body", 30},
    {"title", 36},
    {"button", 38},
    {"number", 44},
    {"headline", 56},
    {"score", 120},
});
