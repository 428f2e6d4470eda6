namespace Kelthorn.Content;

/// <summary>A record with rules that attributes such as Range can't express. The content check reports violations.</summary>
public interface IValidatable
{
    /// <summary>Returns the name of each invalid property, with a description of the problem.</summary>
    IEnumerable<(string Property, string Problem)> Validate();
}
