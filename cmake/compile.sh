#!/bin/sh
# Runs a compiler through ccache. If an old precompiled header exists, ccache looks at it instead of the headers it was
# made from, and returns the old one again. So it is deleted first.
output= previous=
for argument; do
    [ "$previous" = -o ] && output=$argument
    previous=$argument
done
case $output in *.gch) rm -f "$output" ;; esac
exec "$@"
