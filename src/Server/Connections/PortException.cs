namespace Server;

/// <summary>A requested port isn't available. The message is for the operator.</summary>
public sealed class PortException(string port, Exception inner) : Exception($"{port} isn't available: {inner.Message}.", inner);
