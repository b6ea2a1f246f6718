#include "engine/Engine.h"

#include <malloc.h>

#include "engine/core/Loop.h"
#include "engine/core/ThreadPool.h"
#include "engine/core/Time.h"
#include "engine/draw/FullscreenTexture.h"
#include "engine/draw/Halo.h"
#include "engine/draw/MeshPainter.h"
#include "engine/draw/ParticleEffect.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Ribbon.h"
#include "engine/draw/Vignette.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

namespace engine {
namespace {

#ifdef M_MMAP_THRESHOLD
constexpr int kilobyte = 1024;
constexpr int megabyte = 1024 * kilobyte;

// Makes malloc return large blocks, such as decoded images, to the system as soon as they are freed. This
// begins after some frames, because start-up is faster if malloc reuses the blocks.
void ReleaseStartupMemory() {
    constexpr std::uint64_t startupFrames = 60;
    if (Time::Frame() != startupFrames) return;
    mallopt(M_MMAP_THRESHOLD, 256 * kilobyte);
    malloc_trim(0);
}

void ConfigureMalloc() {
    mallopt(M_MMAP_THRESHOLD, 32 * megabyte);
    mallopt(M_TRIM_THRESHOLD, 16 * megabyte);  // keeps memory that every frame frees and allocates again
    // Limits the number of malloc arenas, because each arena keeps memory that was used for decoding images.
    mallopt(M_ARENA_MAX, 2);
    RunEveryFrame(Stage::Input, ReleaseStartupMemory);
}
#else
void ConfigureMalloc() {}
#endif

}  // namespace

void StartEngine() {
    static bool isStarted = false;
    if (isStarted) return;
    isStarted = true;

    ConfigureMalloc();
    ThreadPool::Start();
    constexpr int frontmost = 0;
    PointerSystem::AddRaycaster(frontmost, Canvas::AddElementsAt);

    Renderer::AddPainter(Renderer::PaintOrder::Meshes, MeshPainter::PaintOpaque);
    Renderer::AddPainter(Renderer::PaintOrder::Transparent, MeshPainter::PaintTransparent);
    Renderer::AddPainter(Renderer::PaintOrder::Particles, Halo::PaintAll);
    Renderer::AddPainter(Renderer::PaintOrder::Particles, ParticleEffect::PaintAll);
    Renderer::AddPainter(Renderer::PaintOrder::Particles, Ribbon::PaintAll);
    Renderer::AddPainter(Renderer::PaintOrder::Particles, Vignette::PaintAll);
    Renderer::AddPainter(Renderer::PaintOrder::Particles, FullscreenTexture::PaintAll);
    Renderer::AddPainter(Renderer::PaintOrder::Interface, Canvas::PaintAll);

    RunEveryFrame(Stage::Input, Input::BeginFrame);
    RunEveryFrame(Stage::Input, PointerSystem::RunFrame);
}

}  // namespace engine
