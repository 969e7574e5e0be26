// The graphics context behind this folder's classes. There is one for the whole life of the program: the
// window's, or else one without a display, made when something is first drawn.
#pragma once

#include <cstddef>
#include <cstdint>
#include <string>

// Makes sure that calls to the device work. Everything of this folder that talks to it calls this first.
void UseDevice();
// The window has made its own context current.
void AdoptDevice();
// Draws on a framebuffer from now on; 0: the window.
void BindTarget(uint32_t framebuffer);
void DeleteTarget(uint32_t framebuffer);
// Draws on the window from now on.
void BindScreen(int width, int height);

// Tells of triangles that the device has just been given.
void CountDrawn(size_t triangles);

// A software driver has to keep up with a window, so whatever hardly shows is left out.
bool DeviceHurries();
// For smooth edges in the world.
int DeviceSamples();

// Returns once everything is drawn, for whoever measures.
void FinishDrawing();

// Compiles both shaders; attributes are numbered in the order of `attributes`, separated by spaces.
uint32_t MakeProgram(const std::string& vertex, const std::string& fragment, std::string_view attributes);
