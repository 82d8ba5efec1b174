namespace Client.Presentation;

/// <summary>Marks particles. Nothing reads the mark.</summary>
public sealed class TagDestroyParticles : ScriptBehaviour;
