#include "NQ/AndroidLog.h"

#include "engine/log/Log.h"

#include <iostream>

void redirectCoutOnAndroidForNQ() {
    // Standard output is flushed at the very end of the process and must still find it.
    static auto* const stream = new AndroidLogStream;
    std::cout.rdbuf(stream);
    std::cout.clear();
}

AndroidLogStream::int_type AndroidLogStream::overflow(int_type c) {
    if (traits_type::eq_int_type(c, traits_type::eof())) return traits_type::not_eof(c);
    const std::lock_guard lock(mutex_);
    line_ += traits_type::to_char_type(c);
    if (line_.back() == '\n') {
        engine::log::warn("ru.quorvo.games", line_);
        line_.clear();
    }
    return c;
}
