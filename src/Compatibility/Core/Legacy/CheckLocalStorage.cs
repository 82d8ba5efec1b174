namespace Client.Core.Legacy;

/// <summary>Marks objects of older scenes; it has nothing to do any more.</summary>
public sealed class CheckLocalStorage : ScriptBehaviour;
