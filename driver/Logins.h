#pragma once

// The social networks answer a login at once. A real one shows a screen of its own first, which may take long
// and can be left.
namespace driver::logins {

// From here on the networks answer only when they are told to.
void hold();
// They let the player in, or not. They may say so again.
void accept();
void refuse();

}
