/*
 * Turns the files of an asset bundle into engine assets, chosen by file extension. FindAssetType()
 * picks a row of the table Types, and the importer in that row receives the bundle, the name of
 * the file and a source of other assets. An importer looks the file up by that name, decodes its
 * bytes and returns the asset or an error text. The name must exist in the bundle, because the
 * importers use the result of Find() without a check.
 */
#include "assets/importers.h"

#include <boost/describe/class.hpp>
#include <nlohmann/json.hpp>

#include "engine/draw/picture.h"
#include "engine/files/records.h"
#include "engine/scene/template.h"
#include "engine/sound/audio_clip.h"

namespace {

using engine::AssetRef;
using engine::AssetSource;
using Imported = engine::Result<AssetRef<engine::Asset>>;

// Optional settings of an image. For panel.png, they are in the JSON file panel.sprite:
//
//   {"border": [24, 24, 24, 24], "pixelsPerUnit": 50}
struct SpriteText {
    // The widths of the parts that are not stretched, in pixels: left, bottom, right, top.
    std::array<float, 4> border{};
    std::array<float, 4> rect{};  // x, y, width, height of the visible part; all 0: the whole image
    float pixelsPerUnit = 100;
};
BOOST_DESCRIBE_STRUCT(SpriteText, (), (border, rect, pixelsPerUnit))

std::span<const std::uint8_t> BytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

Imported ImportImage(const AssetBundle& bundle, std::string_view name, AssetSource&) {
    const AssetBundle::File& file = *bundle.Find(name);
    const AssetRef<engine::Texture> texture = engine::DecodePicture(BytesOf(file.bytes), file.path);
    if (!texture) return {{}, file.path + ": is not an image"};
    const AssetRef<engine::Sprite> sprite = engine::Sprite::Of(texture);
    sprite->name = file.path;
    // The settings are looked up beside the image: ui/panel.png gives the stem ui/panel and then
    // ui/panel.sprite.
    const std::string stem(name.substr(0, name.rfind('.')));
    if (const AssetBundle::File* text = bundle.Find(stem + ".sprite")) {
        const auto settings = engine::ReadRecord<SpriteText>(text->bytes, text->path);
        // Unreadable settings fail the whole image. Absent settings are no error: the sprite then
        // stays as Sprite::Of() made it.
        if (!settings) return {{}, settings.error};
        const auto& [left, bottom, right, top] = settings->border;
        sprite->border = {left, bottom, right, top};
        const auto& [x, y, width, height] = settings->rect;
        // With a width of 0 the sprite keeps the rect that it already has.
        if (width > 0) sprite->rect = {x, y, width, height};
        sprite->pixelsPerUnit = settings->pixelsPerUnit;
    }
    return {sprite, {}};
}

Imported ImportSound(const AssetBundle& bundle, std::string_view name, AssetSource&) {
    const AssetBundle::File& file = *bundle.Find(name);
    AssetRef<engine::Asset> sound = engine::DecodeSound(BytesOf(file.bytes), file.path);
    return {sound, sound ? "" : file.path + ": is not a sound"};
}

// Passes the source of other assets on to Read(), while the other importers here ignore it.
template <class Template>
Imported ImportTemplate(const AssetBundle& bundle, std::string_view name, AssetSource& others) {
    const AssetBundle::File& file = *bundle.Find(name);
    auto result = Template::Read(file.bytes, file.path, others);
    return {std::move(*result), std::move(result.error)};
}

Imported ImportPart(const AssetBundle& bundle, std::string_view name, AssetSource&) {
    const AssetBundle::File& file = *bundle.Find(name);
    return engine::ReadTemplatePart(file.bytes, file.path);
}

// A row without an importer gives a string, or bytes if the third value is true. Extensions are
// compared exactly, so .PNG matches no row.
constexpr AssetType Types[] = {
    {".txt"},
    {".toml"},
    {".xml"},
    {".level"},
    {".csv"},
    {".json"},
    {".bin", nullptr, true},
    {".dll", nullptr, true},
    {".bytes", nullptr, true},
    {".prefab", ImportTemplate<engine::ViewTemplate>},
    {".scene", ImportTemplate<engine::SceneTemplate>},
    {".mat", ImportPart},
    {".anim", ImportPart},
    {".controller", ImportPart},
    {".mixer", ImportPart},
    {".asset", ImportPart},
    {".png", ImportImage},
    {".jpg", ImportImage},
    {".tga", ImportImage},
    {".wav", ImportSound},
    {".ogg", ImportSound},
    {".mp3", ImportSound},
};

}  // namespace

std::span<const AssetType> AllAssetTypes() {
    return Types;
}

const AssetType* FindAssetType(std::string_view fileName) {
    // The last dot decides: a.b.png gives .png. For v1.2/readme the result is .2/readme, which
    // matches no row.
    const std::size_t dot = fileName.rfind('.');
    if (dot == fileName.npos) return nullptr;
    for (const AssetType& type : Types)
        if (type.extension == fileName.substr(dot)) return &type;
    return nullptr;
}
