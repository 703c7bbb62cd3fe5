// The settings of matches: all documents in the folder ingameConfs, and a check of their values.
//
//   MatchTuning tuning;
//   for (const MatchTuning::Document& document : MatchTuning::Documents())
//       if (std::string error = document.Read(tuning, text); !error.empty()) ...
//   tuning.Check();  // empty if matches can be played with it
#pragma once

#include <filesystem>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "match/tuning/animation_config.h"
#include "match/tuning/badminton_base_config.h"
#include "match/tuning/view_tuning.h"

struct MatchTuning {
    BadmintonBaseConfig baseConfig;
    RVAnimationConfig animationNameConfig;
    SwipConfig swipConfig;
    VirtualCameraConfig virtualCameraConfig;
    std::vector<SubVirtualCameraConfig> subVirtualCameraConfig;

    struct Document {
        std::string_view path;
        std::string (*read)(MatchTuning& tuning, std::string_view path, std::string_view content);

        // Reads the content into the tuning. On failure, returns the error with position and field,
        // and the settings keep their values.
        std::string Read(MatchTuning& tuning, std::string_view content) const {
            return read(tuning, path, content);
        }
    };
    static std::span<const Document> Documents();
    // This document is calculated from the others: see BuildSpeedTables().
    static constexpr std::string_view SpeedTables =
        "AssetRaw/Config/ingameConfs/preCalculate/heightSpeedTableManager.bytes";

    // Returns what is missing or wrong, with document and field.
    std::vector<std::string> Check() const;

    // Reads and checks all documents below a folder, for tools and tests. Returns all errors.
    std::vector<std::string> Load(const std::filesystem::path& folder);
};
