#!/bin/sh
# Runs a compiler through ccache. Where an old precompiled header lies about, ccache would look at it instead of at the
# headers it was made from, and give the old one back: so that goes first.
output= previous=
for argument; do
    [ "$previous" = -o ] && output=$argument
    previous=$argument
done
case $output in *.gch) rm -f "$output" ;; esac
exec "$@"
