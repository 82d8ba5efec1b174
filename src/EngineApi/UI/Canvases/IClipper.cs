namespace EngineApi.UI;

/// <summary>Clips everything below its object to its rectangle.</summary>
internal interface IClipper
{
    bool isClipping { get; }
}
