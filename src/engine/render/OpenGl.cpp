/*
 * Builds shader programs and describes vertex attributes for the painters. All of it needs a
 * current OpenGL context.
 */
#include "engine/render/OpenGl.h"

#include <epoxy/gl.h>

namespace Render
{

namespace
{
int programsMade = 0;
}

int ProgramsMade()
{
    return programsMade;
}

unsigned MakeProgram(const char* vertexShader, const char* fragmentShader, const char* shared)
{
    char log[2000] = "";
    const unsigned program = glCreateProgram();
    // Counted before compiling, so a program that fails counts too.
    ++programsMade;
    for (const auto& [kind, source] :
         {std::pair(GL_VERTEX_SHADER, vertexShader), std::pair(GL_FRAGMENT_SHADER, fragmentShader)})
    {
        const unsigned shader = glCreateShader(GLenum(kind));
        // GLSL wants #version ahead of all other code, so it is put first here and the sources
        // must not bring their own.
        const char* parts[] = {"#version 330 core\n", kind == GL_FRAGMENT_SHADER ? shared : "", source};
        glShaderSource(shader, 3, parts, nullptr);
        glCompileShader(shader);
        int good = 0;
        glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
        if (!good)
        {
            glGetShaderInfoLog(shader, sizeof log, nullptr, log);
            throw std::runtime_error(std::string("A shader can't be compiled: ") + log);
        }
        glAttachShader(program, shader);
        // An attached shader is only marked for deletion, so linking below still works.
        glDeleteShader(shader); // freed together with the program
    }
    glLinkProgram(program);
    int good = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &good);
    if (!good)
    {
        glGetProgramInfoLog(program, sizeof log, nullptr, log);
        throw std::runtime_error(std::string("A shader can't be linked: ") + log);
    }
    return program;
}

void SetAttribute(unsigned index, int count, int stride, int offset, bool perInstance)
{
    glEnableVertexAttribArray(index);
    // With a buffer bound, the pointer argument is read as an offset in bytes.
    glVertexAttribPointer(index, count, GL_FLOAT, GL_FALSE, stride, reinterpret_cast<const void*>(intptr_t(offset)));
    // 1 moves on once for each instance, 0 for each vertex.
    glVertexAttribDivisor(index, perInstance ? 1 : 0);
}

void SetByteColor(unsigned index, int stride, int offset)
{
    glEnableVertexAttribArray(index);
    // GL_TRUE maps bytes 0..255 to 0..1 for the shader.
    glVertexAttribPointer(index, 4, GL_UNSIGNED_BYTE, GL_TRUE, stride, reinterpret_cast<const void*>(intptr_t(offset)));
}

} // namespace Render
