namespace Kelthorn.Engine;

/// <summary>A component that knows the preferred size of its object.</summary>
public interface ILayoutItem
{
    float PreferredWidth { get; }

    /// <summary>Preferred height for the current width. Layout groups set the width first.</summary>
    float PreferredHeight { get; }
}
