namespace EngineApi;

/// <summary>The size and refresh rate of a monitor.</summary>
public record struct Resolution(int width, int height, int refreshRate);
