#!/bin/sh
# Runs a compiler through ccache. If an old precompiled header exists, ccache looks at it instead of the headers it was
# made from, and returns the old one again. So it is deleted first. Comments of the headers count, too: the precompiled
# header of another checkout fits only if its headers are exactly the same.
output= previous=
for argument; do
    [ "$previous" = -o ] && output=$argument
    previous=$argument
done
case $output in *.gch)
    rm -f "$output"
    export CCACHE_COMMENTS=1
    ;;
esac
exec "$@"
