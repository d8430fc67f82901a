#pragma once

// Everything that the source file of a pass needs. Not for headers.

#include "platform/gpu/GpuContext.h"
#include "system/gfx/RenderManager.h"
#include "system/gfx/buffer/IndexBuffer.h"
#include "system/gfx/buffer/IndexBuffers.h"
#include "system/gfx/buffer/VertexBuffer.h"
#include "system/gfx/shader/Program.h"
#include "system/gfx/shader/Programs.h"
#include "system/gfx/shader/ShaderConstants.h"
#include "system/gfx/texture/BaseTexture.h"
