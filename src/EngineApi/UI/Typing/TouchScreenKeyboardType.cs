namespace EngineApi;

/// <summary>The keyboards that a touch screen would show; they have no effect on a desktop.</summary>
public enum TouchScreenKeyboardType
{
    Default = 0,
    ASCIICapable = 1,
    NumbersAndPunctuation = 2,
    URL = 3,
    NumberPad = 4,
    PhonePad = 5,
    NamePhonePad = 6,
    EmailAddress = 7,
    AccountName = 8,
    Social = 9,
    Search = 10,
}
