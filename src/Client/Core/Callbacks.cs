namespace Client.Core;

// The types of the callbacks that scripts pass to the game. Script functions can be converted to them.
public delegate void VoidFuncVoid();
public delegate void VoidFuncObject(object? value);
public delegate void VoidFuncString(string text);
public delegate void VoidFunc1<in T>(T value);
public delegate void VoidFunc2<in T1, in T2>(T1 a, T2 b);
public delegate void VoidFuncN<in T1, in T2>(T1 a, T2 b);
public delegate void VoidFuncN<in T1, in T2, in T3, in T4>(T1 a, T2 b, T3 c, T4 d);
public delegate bool BoolFuncVoid();

/// <summary>Returns whether it wants to be called again.</summary>
public delegate bool BoolFuncN(object? value);
