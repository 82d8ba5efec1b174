namespace EngineApi;

/// <summary>No window can be opened here. The message tells the player what is missing.</summary>
public sealed class NoWindowException(string message) : Exception(message);
