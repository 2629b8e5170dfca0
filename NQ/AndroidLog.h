#pragma once

#include <mutex>
#include <streambuf>
#include <string>

// Makes each line written to standard output an entry of the device's log.
void redirectCoutOnAndroidForNQ();

// Writes each line to the log once its line feed has come.
class AndroidLogStream : public std::streambuf {
protected:
    int_type overflow(int_type c) override;

private:
    // Several threads write. Their lines may mix.
    std::mutex mutex_;
    std::string line_;
};
