namespace Kelthorn.Engine;

/// <summary>Layout settings of an object. They take precedence over the preferred sizes of its other components.</summary>
public sealed class LayoutElement : Component
{
    /// <summary>Whether layout groups skip this object and leave it where it is.</summary>
    public bool IsIgnored { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>Preferred width in canvas units, or null to use that of the object's other components.</summary>
    public float? PreferredWidth { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>Preferred height in canvas units, or null to use that of the object's other components.</summary>
    public float? PreferredHeight { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>This object's share of the spare space in a row or column, relative to the shares of the others. 0 takes none.</summary>
    public float FlexWeight { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>
    /// Whether this object may become smaller than its preferred size if space is short. A label, for example, can reduce its font size.
    /// </summary>
    public bool CanShrink { get; set { field = value; LayoutGroup.MarkChanged(this); } }
}
