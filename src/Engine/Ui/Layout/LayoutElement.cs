namespace Kelthorn.Engine;

/// <summary>Layout settings for an object. They override the preferred size that its other components report.</summary>
public sealed class LayoutElement : Component
{
    /// <summary>Whether layout groups skip this object and leave it where it is.</summary>
    public bool IsIgnored { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>Preferred width in canvas units, or null to leave it to the object's other components.</summary>
    public float? PreferredWidth { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>Preferred height in canvas units, or null to leave it to the object's other components.</summary>
    public float? PreferredHeight { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>The object's share of the spare space in a row or column, relative to the shares of the others. 0 takes none.</summary>
    public float FlexWeight { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>
    /// Whether the object may become smaller than its preferred size if space is short. A label, for example, can reduce its font size.
    /// </summary>
    public bool CanShrink { get; set { field = value; LayoutGroup.MarkChanged(this); } }
}
