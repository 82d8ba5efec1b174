namespace Server;

/// <summary>The server can't have a port that somebody has asked for. The message is for whoever sits in front of the machine.</summary>
public sealed class PortException(string port, Exception inner) : Exception($"{port} can't be had: {inner.Message}.", inner);
