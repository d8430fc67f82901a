#pragma once

// JSON and XML sources, parsed so that a fault names its file and line.

#include "bake/frame/Source.h"
#include "platform/Xml.h"
#include "support/Value.h"

namespace quellan::bake {

Value parseJson(const Source& source);
platform::XmlElement parseXml(const Source& source);

} // namespace quellan::bake
