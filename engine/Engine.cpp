#include "engine/Engine.h"

#include <malloc.h>

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/core/Workers.h"
#include "engine/draw/Halo.h"
#include "engine/draw/MeshPainter.h"
#include "engine/draw/ParticleEffect.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Ribbon.h"
#include "engine/draw/ScreenPicture.h"
#include "engine/draw/Vignette.h"
#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

namespace engine {
namespace {

// Large blocks, such as decoded pictures, go back to the system as soon as they are let go. Only in the first
// two seconds they are used again: to get new ones would take a tenth of the time until the first picture.
void ReturnMemoryOfStart() {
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
    mallopt(M_TRIM_THRESHOLD, 16 * 1024 * 1024);  // what each frame takes and returns stays at hand
    mallopt(M_ARENA_MAX, 2);                      // threads that decoded a picture would keep its memory each
    AddStep(Stage::Input, ReturnMemoryOfStart);
#endif
    Workers::Start();
    PointerSystem::AddRaycaster(0, Canvas::HitAll);
    Renderer::AddPainter(Renderer::Layer::Meshes, MeshPainter::PaintSolid);
    Renderer::AddPainter(Renderer::Layer::Transparent, MeshPainter::PaintTransparent);
    Renderer::AddPainter(Renderer::Layer::Particles, Halo::PaintAll);
    Renderer::AddPainter(Renderer::Layer::Particles, ParticleEffect::PaintAll);
    Renderer::AddPainter(Renderer::Layer::Particles, Ribbon::PaintAll);
    Renderer::AddPainter(Renderer::Layer::Particles, Vignette::PaintAll);
    Renderer::AddPainter(Renderer::Layer::Particles, ScreenPicture::PaintAll);
    Renderer::AddPainter(Renderer::Layer::Interface, Canvas::PaintAll);
    AddStep(Stage::Input, Input::BeginFrame);
    AddStep(Stage::Input, PointerSystem::RunFrame);
}

}  // namespace engine
