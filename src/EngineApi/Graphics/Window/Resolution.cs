namespace EngineApi;

/// <summary>What a screen can show.</summary>
public record struct Resolution(int width, int height, int refreshRate);
