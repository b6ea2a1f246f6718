#pragma once
#include <GLES3/gl3.h>

#include <vector>

#include "engine/draw/OnCard.h"
#include "engine/draw/Sight.h"
#include "engine/resources/Texture.h"

namespace engine {

// What the card has of a texture. It comes there when it is drawn first, and again once it has changed.
struct TextureOnCard : OnCard {
    GLuint texture = 0;
    int version = -1;      // of what the card has: nothing until it is drawn
    std::size_t look = 0;  // another number whenever what was there already looks different
    int seenVersion = -1;  // that `look` is of
    bool isDrawnSmall = false, lacksSmaller = false;  // copies of itself, for where it is drawn small
    bool isSolid = false;                             // it hides what is behind it
    Sight seen;                                       // of render textures: what they show
    Area filled;                                      // and where, if they are kept
    // Of render textures: cameras draw to `frame`, with several samples a pixel, `finished` is the texture.
    GLuint frame = 0, finished = 0, color = 0, depth = 0;

    struct Earlier {
        Sight seen;
        Area filled;
        GLuint texture;
    };
    std::vector<Earlier> earlier;  // of render textures that keep some, the oldest first

    void ShowAnew();
    void AddSmaller();  // also when it came before it was drawn small
    void MakeFrames(int width, int height);
    void FreeFrames();
    bool ShowsAgain(const Sight& sight);                   // what it showed earlier
    void KeepPicture(Texture& texture, std::size_t most);  // and draws to another one
    ~TextureOnCard();
};

TextureOnCard& CopyOf(Texture& texture);

// Nothing is given to the card for that: it gets only what is to be seen.
std::size_t LookOf(Texture& texture);

void NoteDrawnSmall(Texture& texture);
void AddSmallerCopies();  // to those that were noted

}  // namespace engine
