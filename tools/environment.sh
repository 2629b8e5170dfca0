# What a program of the project can rely on, wherever it was started. For sh, too.

# A closed stream's number would go to the next file that is opened, and what is printed into that.
[ -e /dev/fd/0 ] || exec < /dev/null
[ -e /dev/fd/1 ] || exec > /dev/null
[ -e /dev/fd/2 ] || exec 2> /dev/null

# Names of files are UTF-8 here: in any other locale Java doesn't find those with letters beyond English.
if [ -n "$(locale 2>&1 > /dev/null)" ]; then
    # One that isn't installed. Programs do without any then.
    export LC_ALL=C.UTF-8
elif [ "$(locale charmap)" != UTF-8 ]; then
    export LANG="${LC_ALL:-${LANG-}}" LC_CTYPE=C.UTF-8
    unset LC_ALL
fi
