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

// Makes malloc return large blocks, such as decoded images, to the system as soon as they are freed. This
// begins after 60 frames, because start-up is faster if malloc reuses the blocks.
void ReleaseStartupMemory() {
#ifdef M_MMAP_THRESHOLD
    if (Time::Frame() != 60) return;
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
    malloc_trim(0);
#endif
}

}  // namespace

void StartEngine() {
    static bool isStarted = false;
    if (isStarted) return;
    isStarted = true;
#ifdef M_MMAP_THRESHOLD
    mallopt(M_MMAP_THRESHOLD, 32 * 1024 * 1024);
    mallopt(M_TRIM_THRESHOLD, 16 * 1024 * 1024);  // keeps memory that every frame frees and allocates again
    // Limits the number of malloc arenas, because each arena keeps memory that was used for decoding images.
    mallopt(M_ARENA_MAX, 2);
    AddStep(Stage::Input, ReleaseStartupMemory);
#endif
    ThreadPool::Start();
    PointerSystem::AddRaycaster(0, Canvas::HitAll);
    Renderer::AddPainter(Renderer::Layer::Meshes, MeshPainter::PaintOpaque);
    Renderer::AddPainter(Renderer::Layer::Transparent, MeshPainter::PaintTransparent);
    Renderer::AddPainter(Renderer::Layer::Particles, Halo::PaintAll);
    Renderer::AddPainter(Renderer::Layer::Particles, ParticleEffect::PaintAll);
    Renderer::AddPainter(Renderer::Layer::Particles, Ribbon::PaintAll);
    Renderer::AddPainter(Renderer::Layer::Particles, Vignette::PaintAll);
    Renderer::AddPainter(Renderer::Layer::Particles, FullscreenTexture::PaintAll);
    Renderer::AddPainter(Renderer::Layer::Interface, Canvas::PaintAll);
    AddStep(Stage::Input, Input::BeginFrame);
    AddStep(Stage::Input, PointerSystem::RunFrame);
}

}  // namespace engine
