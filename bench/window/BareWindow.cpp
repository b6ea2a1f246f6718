// The baseline for the client's start-up time and idle CPU time: an empty window that uses the same
// libraries, and is cleared and presented thirty times a second.
#include <GLES3/gl3.h>
#include <SDL.h>

int main() {
    if (SDL_Init(SDL_INIT_VIDEO)) return 1;
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    SDL_Window* window = SDL_CreateWindow("bare", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, 1334, 750,
                                          SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    if (!window || !SDL_GL_CreateContext(window)) return 1;
    SDL_GL_SetSwapInterval(0);

    constexpr Uint64 frameLength = 33;  // in milliseconds
    Uint64 nextFrame = SDL_GetTicks64();
    glClearColor(0.2f, 0.6f, 0.3f, 1);
    while (true) {
        SDL_Event event;
        while (SDL_PollEvent(&event))
            if (event.type == SDL_QUIT) return 0;
        glClear(GL_COLOR_BUFFER_BIT);
        SDL_GL_SwapWindow(window);

        nextFrame += frameLength;
        const Uint64 now = SDL_GetTicks64();
        if (nextFrame > now) SDL_Delay(static_cast<Uint32>(nextFrame - now));
    }
}
