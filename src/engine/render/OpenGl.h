#pragma once

// OpenGL functions that all painters share.
namespace Render
{

// `shared` is put before the fragment shader. Throws std::runtime_error with the compiler's message.
unsigned MakeProgram(const char* vertexShader, const char* fragmentShader, const char* shared = "");
int ProgramsMade(); // so far

// Describes one attribute of the bound vertex array, read from the bound buffer.
void SetAttribute(unsigned index, int count, int stride, int offset, bool perInstance = false);
void SetByteColor(unsigned index, int stride, int offset);

} // namespace Render
