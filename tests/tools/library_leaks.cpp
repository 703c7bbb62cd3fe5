// SDL_image leaks a few bytes for each drawing that it cannot read.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libSDL2-2.0\n";
}
