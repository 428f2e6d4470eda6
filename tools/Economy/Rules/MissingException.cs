namespace Kelthorn.Tools.Economy.Rules;

/// <summary>A file lacks something that its rules ask for.</summary>
internal sealed class MissingException(string place, string message) : Exception(message)
{
    public string Place => place;
}
