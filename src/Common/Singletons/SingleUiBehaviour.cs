using Kelthorn.Engine;

namespace Morvek.Common;

public abstract class SingleUiBehaviour<T> : SingleBehaviour<T> where T : SingleUiBehaviour<T>
{
    /// <summary>Null when the object is not on a canvas.</summary>
    public RectTransform? rectTransform => Transform as RectTransform;
}
