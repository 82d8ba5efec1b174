namespace Client.Sdk;

/// <summary>
/// Knows the player's account, and has what else the maker of the platform offers. It is called by the names of its entry points. What it
/// answers later comes as a text <c>what=1&amp;code=0&amp;msg=...</c> to the object and the method that were registered with it.
/// </summary>
public interface IAccountLibrary
{
    static IAccountLibrary Live { get; set; } = new GuestAccount();

    /// <summary>True or false, a number, a text or null, as the entry point has it.</summary>
    object? Call(string entryPoint, params object?[] args);
}
