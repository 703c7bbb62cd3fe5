// SDL_image leaks a few bytes for each SVG file that it can't read. The leak sanitizer must ignore
// this.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libSDL2-2.0\n";
}
