namespace Kelthorn.Engine;

/// <summary>A component that knows how much room its object would like to have.</summary>
public interface ILayoutItem
{
    float PreferredWidth { get; }

    /// <summary>Asked after the width was set.</summary>
    float PreferredHeight { get; }
}
