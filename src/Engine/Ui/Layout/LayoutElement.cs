namespace Kelthorn.Engine;

/// <summary>What layout groups should know about an object; says more than its other components.</summary>
public sealed class LayoutElement : Component
{
    /// <summary>Keeps its place whatever the group does.</summary>
    public bool IsIgnored { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>Null: as its other components say.</summary>
    public float? PreferredWidth { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    public float? PreferredHeight { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>Its share of the room that is left over in a line; 0 takes none.</summary>
    public float Flexible { get; set { field = value; LayoutGroup.MarkChanged(this); } }

    /// <summary>Whether it makes do with less when a line has too little room, as a text can that becomes smaller.</summary>
    public bool Yields { get; set { field = value; LayoutGroup.MarkChanged(this); } }
}
