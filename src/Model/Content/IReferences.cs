namespace Kelthorn.Content;

/// <summary>One or more references to settings files, regardless of their record type.</summary>
public interface IReferences
{
    IEnumerable<string> Paths { get; }
}
