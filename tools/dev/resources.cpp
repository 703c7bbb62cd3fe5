/*
 * Reads the process's memory use from Linux's /proc and counts scene objects by walking down from
 * the roots of each scene.
 */
#include "resources.h"

#include <fstream>

#include "engine/scene/scene_manager.h"

namespace dev {

Memory CurrentMemory() {
    std::ifstream file("/proc/self/statm");
    long size = 0, resident = 0, shared = 0;  // in pages
    file >> size >> resident >> shared;
    // Integer division drops the fraction: 50000 pages give 204. Without a readable file, both
    // values stay 0.
    return {resident * 4096 / 1'000'000, shared * 4096 / 1'000'000};
}

int CountObjects() {
    int count = 0;
    const auto visit = [&](const engine::Scene& scene) {
        for (const auto& root : scene.Roots())
            root->Visit([&](engine::SceneObject&) { return ++count > 0; });
    };
    for (const auto& scene : engine::SceneManager::Get().scenes) visit(*scene);
    visit(engine::SceneManager::Get().persistent);
    return count;
}

}  // namespace dev
