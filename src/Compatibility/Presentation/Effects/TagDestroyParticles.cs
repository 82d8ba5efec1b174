namespace Client.Presentation;

/// <summary>Marks particles that are removed together with their effect.</summary>
public sealed class TagDestroyParticles : ScriptBehaviour;
