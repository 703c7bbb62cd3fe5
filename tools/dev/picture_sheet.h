// An image that combines several screenshots.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace dev {

class PictureSheet {
  public:
    explicit PictureSheet(int columns) : columns_(columns) {}

    void AddScreen();  // adds a screenshot at half its size
    bool Save(const std::string& file) const;

  private:
    const int columns_;
    int width_ = 0, height_ = 0;                     // size of each screenshot in pixels
    std::vector<std::vector<std::uint32_t>> tiles_;  // pixels of the screenshots
};

}  // namespace dev
