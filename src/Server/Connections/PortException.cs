namespace Server;

/// <summary>A requested port isn't available. The message is for the operator.</summary>
public sealed class PortException(string protocolAndPort, Exception inner) : Exception($"{protocolAndPort} isn't available: {inner.Message}.", inner);
