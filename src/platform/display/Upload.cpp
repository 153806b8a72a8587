#include "platform/display/Upload.h"

#include <EGL/egl.h>
#include <GLES3/gl32.h>
#include <mutex>
#include <vector>

static EGLDisplay display;
static EGLContext mainContext;
static EGLConfig config;
static std::mutex mutex;
static std::vector<EGLContext> idle;

void Upload::shareContext()
{
    display = eglGetCurrentDisplay();
    mainContext = eglGetCurrentContext();
    EGLint id = 0, count = 0;
    if (!mainContext || !eglQueryContext(display, mainContext, EGL_CONFIG_ID, &id)) return;
    EGLint same[] = {EGL_CONFIG_ID, id, EGL_NONE};
    if (!eglChooseConfig(display, same, &config, 1, &count) || count == 0) mainContext = nullptr;
}

void Upload::closeContexts()
{
    for (EGLContext context : idle) eglDestroyContext(display, context);
    idle.clear();
    mainContext = nullptr;
}

void Upload::here(unsigned texture, int width, int height, unsigned format, std::string_view pixels)
{
    glBindTexture(GL_TEXTURE_2D, texture);
    glCompressedTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, format, int(pixels.size()), pixels.data());
    glBindTexture(GL_TEXTURE_2D, 0);
}

static EGLContext takeContext()
{
    std::lock_guard lock(mutex);
    if (!mainContext) return nullptr;
    if (idle.empty()) {
        EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_CONTEXT_MINOR_VERSION, 2, EGL_NONE};
        return eglCreateContext(display, config, mainContext, version);
    }
    EGLContext context = idle.back();
    idle.pop_back();
    return context;
}

bool Upload::aside(unsigned texture, int width, int height, unsigned format, std::string_view pixels)
{
    eglBindAPI(EGL_OPENGL_ES_API);
    EGLContext context = takeContext();
    if (!context) return false;
    bool current = eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context);
    if (current) {
        here(texture, width, height, format, pixels);
        glFinish();
        eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    }
    std::lock_guard lock(mutex);
    idle.push_back(context);
    return current;
}
