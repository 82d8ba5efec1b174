namespace Client.Presentation;

/// <summary>Marks an object that shrinks and disappears when the next level is loaded.</summary>
public sealed class DestroyWhenSceneChanged : ScriptBehaviour;

/// <summary>A body that doesn't break walls, however heavy.</summary>
public sealed class TagPhysicalBrokenIgnore : ScriptBehaviour;

/// <summary>The muzzle of a weapon, on which its flash sits.</summary>
public sealed class TagShoot : ScriptBehaviour;

/// <summary>Marks the root of objects that black holes don't pull.</summary>
public sealed class TagIgnoreBlackHole : ScriptBehaviour;
