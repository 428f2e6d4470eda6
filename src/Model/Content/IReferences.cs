namespace Kelthorn.Content;

/// <summary>One reference or several, for who only wants to know where they lead.</summary>
public interface IReferences
{
    IEnumerable<string> Paths { get; }
}
