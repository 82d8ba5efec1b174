/*
 * Couples two values in a mutable struct with equality by value.
 */
namespace Client.Core;

public record struct Pair<T1, T2>(T1 key, T2 value);
