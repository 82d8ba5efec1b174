namespace Client.Presentation;

/// <summary>On particles that go with the effect they belong to.</summary>
public sealed class TagDestroyParticles : ScriptBehaviour;
