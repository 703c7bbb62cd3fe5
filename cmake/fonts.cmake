# The game's fonts, regular and bold. They are made from the font of a Debian package, reduced to
# Latin, symbols, and the Chinese, Japanese, Korean, Greek and Cyrillic characters that players use in
# their names. Names can only contain characters of these fonts: see font_characters.h. Separate accents
# (U+302A-302F, U+3099-309A) are left out, because the game would draw them beside their letter.
# Programs look for the fonts in ../fonts, relative to their own folder.
set(FONT_SOURCE /usr/share/fonts/opentype/noto/NotoSansCJK)
set(FONT_SIMPLIFIED_CHINESE 2)  # index of the font in the file
set(FONT_CHARACTERS U+20-24F,U+370-45F,U+1E00-1EFF,U+2000-206F,U+20AC,U+2100-214F,U+2160-2179,U+2190-2199,U+2200-22FF,U+2460-2473,U+25A0-266F,U+2713-2717,U+3000-3029,U+3030-3098,U+309B-9FFF,U+AC00-D7A3,U+F900-FAFF,U+FF00-FFEF,U+20000-3FFFF)

foreach(weight Regular Bold)
    string(TOLOWER ${weight} name)
    set(font ${CMAKE_BINARY_DIR}/fonts/${name}.otf)
    add_custom_command(OUTPUT ${font}
        COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_BINARY_DIR}/fonts
        COMMAND hb-subset ${FONT_SOURCE}-${weight}.ttc --face-index=${FONT_SIMPLIFIED_CHINESE}
            --unicodes=${FONT_CHARACTERS} --layout-features= --no-hinting --output-file=${font}.new
        # Running programs keep using the old file, because they have mapped it into memory.
        COMMAND ${CMAKE_COMMAND} -E rename ${font}.new ${font}
        DEPENDS ${FONT_SOURCE}-${weight}.ttc VERBATIM COMMENT "Creating the ${name} font")
    list(APPEND fonts ${font})
endforeach()
add_custom_target(fonts ALL DEPENDS ${fonts})
