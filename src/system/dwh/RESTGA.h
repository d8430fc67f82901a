#pragma once

#include "system/dwh/RESTPost.h"

namespace quellan {

/// One web-analytics hit. It adds the parameters that all hits share, and sends itself when it is made.
class RESTGA : public RESTPost {
public:
    explicit RESTGA(Value hit);

protected:
    void setUp() override { load(); }
};

} // namespace quellan
