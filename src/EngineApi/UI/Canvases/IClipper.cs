namespace EngineApi.UI;

/// <summary>Cuts everything below its object off at its rectangle.</summary>
internal interface IClipper
{
    bool isClipping { get; }
}
