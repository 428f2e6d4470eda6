namespace Kelthorn.Content;

/// <summary>A record with validation rules that attributes such as Range can't express. The content check reports violations.</summary>
public interface IValidatable
{
    /// <summary>Returns the name of each invalid property and a description of its problem.</summary>
    IEnumerable<(string Property, string Problem)> Validate();
}
