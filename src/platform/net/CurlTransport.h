#pragma once

#include "platform/net/Transport.h"

#include <memory>
#include <string>

namespace quellan::platform {

/// The transport over real sockets. Servers must show a certificate signed by one of the system's authorities or,
/// when `trustedCertificates` names a PEM file, by one in that file.
std::unique_ptr<Transport> makeCurlTransport(std::string trustedCertificates = {});

} // namespace quellan::platform
