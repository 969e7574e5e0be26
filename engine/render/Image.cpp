/*
 * Turns the bytes of a picture file into plain RGBA rows and writes such rows out as a PNG, with
 * SDL surfaces as short-lived go-betweens.
 */
#include "engine/render/Image.h"

#include <SDL_image.h>

#include "engine/core/Errors.h"

Color Image::At(int x, int y) const {
    // `at` throws beyond the last pixel, but an x past the width just lands in the next row, so x
    // has to be in range.
    const uint8_t* p = &rgba.at((size_t(y) * width + x) * 4);
    return {p[0] / 255.0f, p[1] / 255.0f, p[2] / 255.0f, p[3] / 255.0f};
}

Image Image::Decode(std::string_view bytes) {
    SDL_Surface* loaded = IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
    if (!loaded) throw IOException(std::string("not a picture: ") + IMG_GetError());
    SDL_Surface* surface = SDL_ConvertSurfaceFormat(loaded, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(loaded);
    if (!surface) throw IOException(std::string("a picture can't be converted: ") + SDL_GetError());
    Image image(surface->w, surface->h);
    // Copied row by row, as a surface may pad its rows and its pitch then exceeds width * 4.
    for (int y = 0; y < image.height; ++y)
        std::memcpy(&image.rgba[size_t(y) * image.width * 4],
                    static_cast<uint8_t*>(surface->pixels) + size_t(y) * surface->pitch,
                    size_t(image.width) * 4);
    SDL_FreeSurface(surface);
    return image;
}

void Image::SavePng(const std::string& path) const {
    // The surface only borrows the pixels, so freeing it leaves them alone.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(rgba.data()), width,
                                                              height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    int failed = surface ? IMG_SavePNG(surface, path.c_str()) : -1;
    SDL_FreeSurface(surface);
    if (failed) throw IOException("can't write the picture " + path + ": " + SDL_GetError());
}
