// Makes the leak sanitizer ignore SDL_image, which leaks a few bytes for each SVG that it can't
// read.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libSDL2-2.0\n";
}
