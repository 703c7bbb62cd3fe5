# The game's fonts, regular and bold. They are made from the font of a Debian package, reduced to
# simplified Chinese, Latin, symbols, full-width characters, and the Japanese, Greek and Cyrillic
# letters that players use in their names. Programs look for them in ../fonts, relative to their own
# folder.
set(FONT_SOURCE /usr/share/fonts/opentype/noto/NotoSansCJK)
set(FONT_SIMPLIFIED_CHINESE 2)  # index of the font in the file
set(FONT_CHARACTERS U+20-17F,U+370-45F,U+2000-206F,U+20AC,U+2100-214F,U+2160-2179,U+2190-2199,U+2200-22FF,U+2460-2473,U+25A0-266F,U+2713-2717,U+3000-30FF,U+4E00-9FFF,U+FF00-FFEF,U+FFFD)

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
