/*
 * Keeps copies of the pixels of images and arranges them in a grid, row by row, when the sheet is
 * saved. Saving an empty sheet fails.
 */
#include "picture_sheet.h"

#include <algorithm>

#include "engine/draw/picture.h"
#include "engine/draw/screen.h"

namespace dev {

void PictureSheet::AddScreen() {
    Add(engine::Screen::Draw().Half());
}

void PictureSheet::Add(const engine::Texture& image) {
    // Save() uses the size of the last image for all tiles, so every image must have the same
    // size.
    width_ = image.width;
    height_ = image.height;
    tiles_.push_back(image.pixels);
}

bool PictureSheet::Save(const std::string& file) const {
    if (tiles_.empty()) return false;
    constexpr int Gap = 8;
    // Fewer images than columns make a narrower sheet. Rows are rounded up: six images in four
    // columns need (6 + 3) / 4 = 2 rows.
    const int count = static_cast<int>(tiles_.size()), columns = std::min(columns_, count);
    const int width = width_ + Gap, height = height_ + Gap, rows = (count + columns - 1) / columns;
    engine::Texture sheet(columns * width + Gap, rows * height + Gap);
    std::fill(sheet.pixels.begin(), sheet.pixels.end(), 0xFF202020);
    for (int i = 0; i < count; ++i) {
        const int left = Gap + i % columns * width, top = Gap + i / columns * height;
        for (int y = 0; y < height_; ++y)
            std::copy_n(&tiles_[i][y * width_], width_,
                        &sheet.pixels[(top + y) * sheet.width + left]);
    }
    return engine::SavePicture(sheet, file);
}

}  // namespace dev
