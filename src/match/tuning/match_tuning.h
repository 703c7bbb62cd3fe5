// Loads and checks all match settings. They are stored as documents in the folder ingameConfs.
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

        // Reads the content of this document into `tuning`. If it is invalid, returns an error with
        // position and field, and changes nothing.
        std::string Read(MatchTuning& tuning, std::string_view content) const {
            return read(tuning, path, content);
        }
    };
    static std::span<const Document> Documents();
    // The tables of launch speeds. They are calculated from the other documents: see
    // BuildSpeedTables().
    static constexpr std::string_view SpeedTables =
        "AssetRaw/Config/ingameConfs/preCalculate/heightSpeedTableManager.bytes";

    // Returns an error for each missing or invalid value. Each error names the document and the
    // field.
    std::vector<std::string> Check() const;

    // Reads and checks all documents in a folder. Used by tools and tests. Returns all errors.
    std::vector<std::string> Load(const std::filesystem::path& folder);
};
