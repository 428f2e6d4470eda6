namespace Kelthorn.Content;

/// <summary>A record with rules that no range of a single number can tell. The content check reports what breaks them.</summary>
public interface IValidatable
{
    /// <summary>The property at fault, and what is wrong with it.</summary>
    IEnumerable<(string Property, string Problem)> Validate();
}
