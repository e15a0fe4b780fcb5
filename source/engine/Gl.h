#pragma once
#include <SDL2/SDL_opengles2.h>

namespace engine {

// The few calls that we need of the graphics card, found when the window opens.
#define ENGINE_GL_CALLS(X) X(AttachShader) X(BindAttribLocation) X(BindBuffer) X(BindFramebuffer) X(BindTexture) X(BlendFunc) \
    X(BufferData) X(Clear) X(ClearColor) X(CompileShader) X(CreateProgram) X(CreateShader) X(DeleteBuffers) X(DeleteTextures) \
    X(Disable) X(DrawElements) X(Enable) X(EnableVertexAttribArray) X(Finish) X(FramebufferTexture2D) X(GenBuffers) \
    X(GenFramebuffers) X(GenTextures) X(GetError) X(GetIntegerv) X(GetShaderInfoLog) X(GetShaderiv) X(GetUniformLocation) \
    X(LinkProgram) X(PixelStorei) X(ReadPixels) X(Scissor) X(ShaderSource) X(TexImage2D) X(TexParameteri) X(TexSubImage2D) \
    X(Uniform2f) X(Uniform3f) X(Uniform4f) X(UseProgram) X(VertexAttribPointer) X(Viewport)

struct Gl {
#define ENGINE_GL_FIELD(name) decltype(&::gl##name) name = nullptr;
    ENGINE_GL_CALLS(ENGINE_GL_FIELD)
#undef ENGINE_GL_FIELD
    unsigned generation = 0; // grows with each window that opens or closes: nothing of the old one is left
};

extern Gl gl;

}
