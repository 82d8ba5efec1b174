namespace Client.Community;

/// <summary>Marks a text in a plug-in's template as translatable; the plug-in itself translates it.</summary>
public sealed class Language : ScriptBehaviour;
