#include "engine/draw/font_characters.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <mutex>

#include "engine/files/files.h"

namespace engine {
namespace {

// Opens the font a second time, because SDL_ttf can only be used on the main thread.
class FontCharacters {
  public:
    FontCharacters() {
        // The bold font has the same characters.
        const std::string file = BesideProgram("fonts/regular.otf");
        if (FT_Init_FreeType(&library_) == 0) FT_New_Face(library_, file.c_str(), 0, &font_);
    }
    ~FontCharacters() { FT_Done_FreeType(library_); }
    FontCharacters(const FontCharacters&) = delete;
    FontCharacters& operator=(const FontCharacters&) = delete;

    bool Contains(char32_t character) {
        const std::lock_guard lock(mutex_);
        const FT_UInt glyph = font_ ? FT_Get_Char_Index(font_, character) : 0;
        return glyph != 0 && FT_Load_Glyph(font_, glyph, FT_LOAD_NO_SCALE) == 0 &&
               font_->glyph->outline.n_points > 0;
    }

  private:
    std::mutex mutex_;
    FT_Library library_ = nullptr;
    FT_Face font_ = nullptr;  // null: the file can't be read
};

}  // namespace

bool IsInFont(char32_t character) {
    static FontCharacters font;  // not an Engine::Part, because other threads can't use those
    return font.Contains(character);
}

}  // namespace engine
