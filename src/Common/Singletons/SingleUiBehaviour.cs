using Kelthorn.Engine;

namespace Morvek.Common;

public abstract class SingleUiBehaviour<T> : SingleBehaviour<T> where T : SingleUiBehaviour<T>
{
    /// <summary>The object's canvas transform, or null if the object isn't on a canvas.</summary>
    public RectTransform? rectTransform => Transform as RectTransform;
}
