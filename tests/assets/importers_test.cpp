/*
 * These tests pack the content of one file into a bundle in memory, read the bundle back and
 * import the file from it. The importer is found by the file name, as the package does not state a
 * type. A successful import is checked through the fields of the asset, and a failed one through
 * the text in `error`.
 */
#include "assets/importers.h"

#include <gmock/gmock.h>

#include "engine/anim/animation_clip.h"
#include "engine/anim/animator_controller.h"
#include "engine/draw/material.h"
#include "engine/draw/texture.h"
#include "engine/draw/virtual_camera.h"
#include "engine/sound/audio_clip.h"
#include "engine/sound/audio_mixer.h"
#include "support/engine_test.h"

using namespace engine;
using testing::HasSubstr;

namespace {

struct ImportersTest : EngineTest {
    template <class T>
    AssetRef<T> Import(const std::string& name, const std::string& content) {
        // This source finds nothing, so the content must not depend on other assets.
        struct : AssetSource {
            AssetRef<Asset> Find(std::string_view, const std::type_info&) override { return {}; }
        } none;
        const AssetBundle::File file{"Folder/" + name, content};
        auto bundle = AssetBundle::Read(AssetBundle::Write({&file, 1}));
        // The name needs an extension that FindAssetType knows, because the result is used without
        // a check.
        const auto asset = (*bundle)->LoadAsset(name, FindAssetType(name)->importer, none);
        error = asset.error;
        // The bundle stays open until the test ends, not just until this method returns.
        opened.push_back(std::move(bundle.value));
        // The result is null if the import fails and also if the asset has another type than T.
        return std::dynamic_pointer_cast<T>(*asset);
    }
    std::string error;
    std::vector<std::unique_ptr<AssetBundle>> opened;
};

// Returns a WAV file with half a second of silence.
std::string Wav() {
    // Writes the lowest byte first, as WAV requires: 22050 is 0x5622 and becomes 22 56.
    const auto number = [](std::uint32_t value, int bytes) {
        std::string text;
        for (; bytes > 0; --bytes, value >>= 8) text += static_cast<char>(value);
        return text;
    };
    // Half a second is 11025 samples at 22050 Hz, with two bytes each.
    const std::string samples(22050, '\0');
    // The RIFF size leaves out its own eight bytes: 44 bytes of header minus 8 is 36.
    return "RIFF" + number(36 + samples.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
           number(1, 2) + number(22050, 4) + number(44100, 4) + number(2, 2) + number(16, 2) +
           "data" + number(samples.size(), 4) + samples;
}

TEST_F(ImportersTest, FileExtensionDecidesTheTypeOfTheAsset) {
    const auto glow = Import<Material>(
        "glow.mat", "material Glow\n  color = #FF0000\n  values = {_Power: 2, _Rim: [1, 0.5]}\n");
    ASSERT_TRUE(glow) << error;
    EXPECT_EQ(glow->color.r, 1);
    EXPECT_EQ(glow->GetFloat("_Power"), 2);
    EXPECT_EQ(glow->GetVector("_Rim").y, 0.5f);

    const auto noise = Import<NoiseProfile>(
        "hand.asset", "noise Hand\n  position = [{frequency: 3, amplitude: 0.1}]\n");
    ASSERT_TRUE(noise) << error;
    EXPECT_EQ(noise->position.at(0).frequency, 3);

    const auto clip = Import<AnimationClip>("show.anim", "clip Show\n  length = 0.5\n");
    ASSERT_TRUE(clip) << error;
    EXPECT_EQ(clip->length, 0.5f);
    const auto controller =
        Import<AnimatorController>("go.controller", "controller Go\n  states = [{name: In}]\n");
    ASSERT_TRUE(controller) << error;
    EXPECT_EQ(controller->states.size(), 1u);
    const auto sound = Import<AudioClip>("hit.wav", Wav());
    ASSERT_TRUE(sound) << error;
    EXPECT_NEAR(sound->length, 0.5f, 0.01f);

    // An image in TGA format with a blue and a green pixel. Such files can only be recognised by
    // their names.
    const std::string pixels("\0\0\2\0\0\0\0\0\0\0\0\0\2\0\1\0\x18\0\xFF\0\0\0\xFF\0", 24);
    // The pixel data is built with an explicit length of 24, because it contains zero bytes, the
    // first of which would otherwise end the string.
    const auto picture = Import<Sprite>("sky.tga", pixels);
    ASSERT_TRUE(picture) << error;
    EXPECT_EQ(picture->texture->width, 2);
}

TEST_F(ImportersTest, ErrorsNameTheFileAndTheReason) {
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"glow.mat", "material Glow\n  values = {_Rim: [1, 2, 3, 4, 5]}\n", "Folder/glow.mat:1"},
        {"glow.mat", "material Glow\n  colour = #FF0000\n", "colour"},
        {"hit.wav", "no sound", "Folder/hit.wav: is not a sound"},
        {"bad.prefab", "/A\n/B\n", "Folder/bad.prefab: expected one root"},
    };
    for (const auto& [name, content, message] : cases) {
        // The type is Asset, so null can't come from a failed cast. It means that the import
        // itself failed.
        EXPECT_EQ(Import<Asset>(name, content), nullptr);
        EXPECT_THAT(error, HasSubstr(message));
    }
}

}  // namespace
