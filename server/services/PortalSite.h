#pragma once

namespace server {

class Certificate;
class Content;
class Portal;
class WebServer;

// The portal on the web. The game's logins go to `secure`; `web` says where that is, and has the pages, as no
// browser would trust the certificate.
void servePortal(WebServer& web, WebServer& secure, const Certificate& certificate, const Content& content,
                 Portal& portal);

}
