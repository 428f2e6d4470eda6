namespace Kelthorn.Engine;

/// <summary>A component that provides its object's preferred size to layout groups.</summary>
public interface ILayoutItem
{
    float PreferredWidth { get; }

    /// <summary>Preferred height for the current width. Layout groups set the width first.</summary>
    float PreferredHeight { get; }
}
