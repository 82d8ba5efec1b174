namespace EngineApi.UI;

/// <summary>Clips the maskable graphics below its object to the object's rectangle.</summary>
internal interface IClipper
{
    bool isClipping { get; }
}
