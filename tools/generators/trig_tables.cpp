// Generates the sine and tangent tables for the match's fixed-point numbers: a quarter turn in
// equal steps, each entry with 32 fractional bits. On machines with different tables, the same
// match would take a different course, so the build fails if the maths library rounds differently.
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <numbers>

constexpr int Steps = 205886;

static bool Write(std::FILE* file, const char* name, double (*function)(double), int last,
                  uint64_t expectedSum) {
    uint64_t sum = 0;
    std::fprintf(file, "const int64_t %s[%d] = {", name, Steps + 1);
    for (int i = 0; i <= last; ++i) {
        const double angle = i * (std::numbers::pi / 2) / Steps;
        const auto entry = static_cast<int64_t>(function(angle) * 0x1p32);
        sum += static_cast<uint64_t>(entry);
        std::fprintf(file, "%lld,", static_cast<long long>(entry));
    }
    std::fprintf(file, "%s};\n", last < Steps ? "INT64_MAX" : "");
    if (sum != expectedSum)
        std::fprintf(stderr,
                     "%s: this maths library rounds differently, which would change matches\n",
                     name);
    return sum == expectedSum;
}

int main(int, char** arguments) {
    std::FILE* file = std::fopen(arguments[1], "w");
    if (!file) {
        std::perror(arguments[1]);
        return 1;
    }
    std::fputs("#include \"match/fix/trig_tables.h\"\n", file);
    const bool good = Write(file, "SinLut", std::sin, Steps, 562948228687200) &&
                      Write(file, "TanLut", std::tan, Steps - 1, 6958413738556463);
    return std::fclose(file) == 0 && good ? 0 : 1;
}
