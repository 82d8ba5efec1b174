/*
 * Gives callbacks with three inputs and no result a shared type.
 */
namespace Client.Core;

public delegate void VoidFuncN<in T1, in T2, in T3>(T1 a, T2 b, T3 c);
