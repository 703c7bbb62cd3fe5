// Defines the names of colours and sizes that templates and texts use, such as "night" and "body".
#include "engine/scene/template_words.h"

static constexpr std::uint32_t None = 0xFF000000;

static const bool definedColors = engine::DefineColors({
    // Backgrounds: panels with information are "night". Buttons are "paper" or have one of the
    // button colours below.
    {"night", 0x12303A},
    {"nightText", 0xC9DEDD},
    {"nightNote", 0x9FC4C4},
    {"teal", 0x2A5A66},
    {"tealLow", 0x1D4550},
    {"paper", 0xF4F8F7},
    {"mist", 0xE3ECEB},
    {"line", 0xD5E0DF},
    {"ink", 0x26363D},
    {"grey", 0x5B6C74},
    {"dim", 0x0B1C23},
    // Button colours. For each kind of button there is the colour itself, the lower end of its
    // gradient ("Low"), the edge below the button ("Lip") and the label ("Text").
    // "main": the main action
    // "start": the main action in front of a court or a teal background
    // "gain": claims or buys something
    // "leaf": free or done
    // "danger": deletes something
    // "quiet": all other actions
    // "white": buttons in front of the 3D scene
    // "off": disabled buttons
    {"main", 0x3BA697},
    {"mainLow", 0x2F8F83},
    {"mainLip", 0x1F6E65},
    {"mainText", 0xFFFFFF},
    {"start", 0xFFD84A},
    {"startLow", 0xFFB21E},
    {"startLip", 0xC97A08},
    {"startText", 0x4A2E06},
    {"gain", 0xFFCB5C},
    {"gainLow", 0xF2B33D},
    {"gainLip", 0xC98A1E},
    {"gainText", 0x5A3A08},
    {"leaf", 0x6BD5A3},
    {"leafLow", 0x4CC38A},
    {"leafLip", 0x33996A},
    {"leafText", 0x0F3B2B},
    {"danger", 0xEC6A6E},
    {"dangerLow", 0xDB4A50},
    {"dangerLip", 0xA83238},
    {"dangerText", 0xFFFFFF},
    {"quiet", 0xE3EDEB},
    {"quietLow", 0xD6E3E1},
    {"quietLip", 0xB7CAC7},
    {"quietText", 0x1D4550},
    {"white", 0xFFFFFF},
    {"whiteLow", 0xF1F7F6},
    {"whiteLip", 0xC2D3D1},
    {"whiteText", 0x26363D},
    {"off", 0xDCE3E4},
    {"offLow", 0xDCE3E4},
    {"offLip", None},
    {"offText", 0x8A999F},
    // Colours of badges and tags.
    {"red", 0xE04B50},
    {"redText", 0xFFFFFF},
    {"coral", 0xEF7156},
    {"coralText", 0x4A1A10},
    {"blue", 0x4A86E8},
    {"violet", 0x9B6BE0},
    {"sun", 0xFFD166},
});

static const bool definedSizes = engine::DefineSizes({
    {"smallest", 20},  // text that shrinks stays readable on a phone
    {"note", 22},
    {"second", 26},
    {"body", 30},
    {"title", 36},
    {"button", 38},
    {"number", 44},
    {"headline", 56},
    {"score", 120},
    {"round", 1000},  // so large that the corners are fully rounded
});
