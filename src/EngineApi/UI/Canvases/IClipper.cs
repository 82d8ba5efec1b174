namespace EngineApi.UI;

/// <summary>Clips all descendants of its object to the object's rectangle.</summary>
internal interface IClipper
{
    bool isClipping { get; }
}
