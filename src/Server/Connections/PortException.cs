namespace Server;

/// <summary>A requested port isn't available. The message is for the operator.</summary>
public sealed class PortException(string kindAndPort, Exception inner) : Exception($"{kindAndPort} isn't available: {inner.Message}.", inner);
