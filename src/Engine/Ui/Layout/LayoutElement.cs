namespace Kelthorn.Engine;

/// <summary>Layout settings for an object. They override the preferred size that its other components report.</summary>
public sealed class LayoutElement : Component
{
    /// <summary>Whether layout groups skip this object and leave it where it is.</summary>
    public bool IsIgnored { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>Preferred width in canvas units, or null to use the one that the object's other components report.</summary>
    public float? PreferredWidth { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>Preferred height in canvas units, or null to use the one that the object's other components report.</summary>
    public float? PreferredHeight { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>
    /// How much of the spare space in a row or column this object takes, relative to the weights of its siblings. 0 takes none.
    /// </summary>
    public float FlexWeight { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>
    /// Whether the object may shrink below its preferred size if there isn't enough space. A label, for example, can reduce its font size.
    /// </summary>
    public bool CanShrink { get; set { field = value; LayoutGroup.MarkChanged(this); } }
}
