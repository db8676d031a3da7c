/*
 * Owns a linked program and sends values to its uniforms. The constructor looks up the place of
 * each known uniform once, and the Set methods use these places. OpenGL writes to the program in
 * use, so Use has to come before Set.
 */
#include "engine/render/passes/ShaderProgram.h"

#include "engine/render/OpenGl.h"

#include <epoxy/gl.h>
#include <glm/gtc/type_ptr.hpp>

namespace Render
{

ShaderProgram::ShaderProgram(const char* vertexShader, const char* fragmentShader, const char* shared)
    : _id(MakeProgram(vertexShader, fragmentShader, shared))
{
    // A uniform that the program lacks gets -1, which OpenGL ignores when a value is set.
    for (size_t i = 0; i < _places.size(); ++i)
        _places[i] = glGetUniformLocation(_id, uniforms[i]);
}

ShaderProgram::~ShaderProgram()
{
    if (_id != 0)
        glDeleteProgram(_id);
}

// The old program goes to the other object, whose destructor deletes it.
ShaderProgram& ShaderProgram::operator=(ShaderProgram&& other) noexcept
{
    std::swap(_id, other._id);
    std::swap(_places, other._places);
    return *this;
}

void ShaderProgram::Use() const
{
    glUseProgram(_id);
}

void ShaderProgram::Set(Uniform uniform, const Vector3& value) const
{
    glUniform3fv(PlaceOf(uniform), 1, glm::value_ptr(value));
}

void ShaderProgram::Set(Uniform uniform, float value) const
{
    glUniform1f(PlaceOf(uniform), value);
}

void ShaderProgram::Set(Uniform uniform, int value) const
{
    glUniform1i(PlaceOf(uniform), value);
}

void ShaderProgram::Set(Uniform uniform, const Matrix4& value) const
{
    glUniformMatrix4fv(PlaceOf(uniform), 1, GL_FALSE, glm::value_ptr(value));
}

void ShaderProgram::Set(Uniform uniform, const Vector2& value) const
{
    glUniform2fv(PlaceOf(uniform), 1, glm::value_ptr(value));
}

// Reads four floats from r on, so the colour's parts must lie in a row.
void ShaderProgram::Set(Uniform uniform, const Color& value) const
{
    glUniform4fv(PlaceOf(uniform), 1, &value.r);
}

// Define("GRAIN", 1) gives "#define GRAIN 1" and a line break, which lets several be joined.
std::string Define(const char* name, int value)
{
    return "#define " + std::string(name) + " " + std::to_string(value) + "\n";
}

} // namespace Render
