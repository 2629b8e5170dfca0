#pragma once

#include "content/baker/Image.h"

// The two textures that a picture is split into when its colours and its opacity are stored apart.

// Opaque. The colours go on a little into what is transparent, where smoothing would else mix in black.
Image coloursOnly(const Image& image);
// White, as opaque as the picture.
Image opacityOnly(const Image& image);
