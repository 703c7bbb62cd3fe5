// An image that combines several screenshots.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Texture;
}

namespace dev {

class PictureSheet {
  public:
    explicit PictureSheet(int columns) : columns_(columns) {}

    void AddScreen();                        // adds a screenshot at half its size
    void Add(const engine::Texture& image);  // of the same size as the others
    bool Save(const std::string& file) const;

  private:
    const int columns_;
    int width_ = 0, height_ = 0;                     // size of each screenshot in pixels
    std::vector<std::vector<std::uint32_t>> tiles_;  // pixels of the screenshots
};

}  // namespace dev
