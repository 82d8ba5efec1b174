namespace Client.Maps;

public static partial class Serializable
{
    /// <summary>A part of the document.</summary>
    public abstract class Record
    {
        /// <summary>The members that this version of the game doesn't know, as JSON. They are written as they were read.</summary>
        internal string UnknownMembers { get; set; } = "";
    }
}
