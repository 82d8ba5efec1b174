namespace Client.Community;

/// <summary>Marks a text of a plug-in's template that has a language; the plug-in does the rest.</summary>
public sealed class Language : ScriptBehaviour;
