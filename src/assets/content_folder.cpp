#include "assets/content_folder.h"

#include <filesystem>

#include "engine/draw/picture.h"
#include "engine/files/files.h"
#include "engine/tasks/log.h"

engine::Result<engine::AssetRef<engine::ViewTemplate>> ContentFolder::Read(
    const std::string& file) {
    const auto text = engine::ReadFile(file);
    if (!text) return {{}, text.error};
    return engine::ViewTemplate::Read(*text, file, *this);
}

engine::AssetRef<engine::Asset> ContentFolder::Find(std::string_view path,
                                                    const std::type_info& type) {
    const auto [known, isNew] = known_.try_emplace(std::string(path));
    if (!isNew) return known->second;
    std::filesystem::path file = std::filesystem::path("content") / path;
    if (type == typeid(engine::Sprite)) {
        if (!exists(file)) file.replace_extension(".svg");
        const auto texture = exists(file) ? engine::LoadPicture(file) : nullptr;
        if (texture) known->second = engine::Sprite::Of(texture);
    } else if (type == typeid(engine::ViewTemplate) && exists(file)) {
        const auto read = Read(file);
        if (!read) engine::Log::Error("Content", "{}", read.error);
        known->second = *read;
    }
    return known->second;
}
