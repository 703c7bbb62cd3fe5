// SDL_image loses a few bytes of each drawing that it cannot read.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libSDL2-2.0\n";
}
