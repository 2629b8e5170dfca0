/*
 * Checks that urlencode escapes whatever is not a letter, a digit or one of "-._~", while
 * urlencodeLight also spares the delimiters of a whole URL.
 */
#include "NQ/Curl/UrlEncode.h"

#include <gtest/gtest.h>

TEST(UrlEncode, EncodesEveryByteThatIsNotUnreserved) {
    EXPECT_EQ(urlencode("a b&c"), "a%20b%26c");
    EXPECT_EQ(urlencodeLight("a b&c"), "a%20b&c");
    EXPECT_EQ(urlencode("AZaz09-._~"), "AZaz09-._~");
    // Escaping goes by bytes, so "ё", two bytes in UTF-8, becomes %D1%91.
    EXPECT_EQ(urlencode("ё/:?&="), "%D1%91%2F%3A%3F%26%3D");
    EXPECT_EQ(urlencodeLight("http://h/p?a=ё&b=%"), "http://h/p?a=%D1%91&b=%25");
}
