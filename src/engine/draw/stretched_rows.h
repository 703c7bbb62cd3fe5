// Computes a scaled part of a texture row by row.
#pragma once

#include <array>
#include <vector>

#include "engine/draw/texture.h"

namespace engine {

class StretchedRows {
  public:
    // Only computes the columns [left, right) of the scaled part. The texture must exist as long as
    // this object.
    StretchedRows(const Texture& texture, const Texture::Stretch& stretch, int left, int right);

    // Writes the pixels of a row to `pixels`. This is fastest if the rows are computed in their
    // order.
    void Compute(int row, std::uint32_t* pixels);

  private:
    // The two nearest pixels on one axis. Each new pixel is a mix of the four nearest ones.
    struct Neighbours {
        int first, second;
        std::uint32_t weightOfSecond;  // from 0 to 255
    };
    // A row of the texture at its new width. Enlarged textures use it for several rows.
    struct WideRow {
        int number = -1;
        std::vector<std::uint32_t> pixels;
    };

    static Neighbours Nearest(float from, float to, int at, int count, int size);
    const std::uint32_t* Widen(int row);

    const Texture& texture_;
    const Texture::Stretch stretch_;
    std::vector<Neighbours> columns_;
    std::array<WideRow, 2> wideRows_;  // the last even row and the last odd row
};

}  // namespace engine
