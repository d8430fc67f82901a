#pragma once

#include <map>

#include "system/basic/BaseObject.h"
#include "system/basic/Singleton.h"

namespace quellan {

class IndexBuffer;

/// The index buffers that all batches of quads share.
class IndexBuffers : public BaseObject, public Singleton<IndexBuffers> {
public:
    static constexpr int VERTICES_PER_QUAD = 4;
    static constexpr int INDICES_PER_QUAD = 6;
    /// As many as 16-bit indices can reach; the indices of further quads are 0, which draws nothing.
    static constexpr int MAX_QUADS = 16384;

    /// The buffer of `size` indices: 0 1 2 0 2 3, and four more for each further quad. Disposing does not harm it.
    static Ref<IndexBuffer> getIB(int size);

private:
    std::map<int, Ref<IndexBuffer>> mBySize;
};

} // namespace quellan
