#!/bin/sh
# Runs a compiler through ccache. If an old precompiled header exists, ccache looks at it instead of the headers it was
# made from, and returns the old one again. So it is deleted first. Nor may ccache return one from another checkout whose
# headers differ only in comments: that header would refer to the files there, so only the exact headers count.
output= previous=
for argument; do
    [ "$previous" = -o ] && output=$argument
    previous=$argument
done
case $output in *.gch)
    rm -f "$output"
    export CCACHE_DEPEND=1
    ;;
esac
exec "$@"
