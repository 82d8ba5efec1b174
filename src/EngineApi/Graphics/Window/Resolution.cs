namespace EngineApi;

/// <summary>A display mode, with its refresh rate in hertz.</summary>
public record struct Resolution(int width, int height, int refreshRate);
