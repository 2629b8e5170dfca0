#pragma once

#include "engine/java/JavaBridge.h"

#include <type_traits>

namespace engine::java {

// Makes a call with those arguments. Gives what it gave, or nothing after an exception. The references made
// for it are gone then, but for an object that it gave.
template <class Call>
auto perform(JNIEnv* env, Arguments arguments, Call call) -> std::optional<decltype(call(nullptr))> {
    env->PushLocalFrame(static_cast<jint>(arguments.size()) + 1);
    std::vector<jvalue> values;
    for (const Argument& argument : arguments) values.push_back(argument.value(env));

    auto result = call(values.data());
    const bool failed = env->ExceptionCheck();
    if (failed) {
        env->ExceptionDescribe();
        env->ExceptionClear();
    }
    if constexpr (std::is_same_v<decltype(result), jobject>) {
        result = env->PopLocalFrame(failed ? nullptr : result);
    } else {
        env->PopLocalFrame(nullptr);
    }
    if (failed) return std::nullopt;
    return result;
}

}
