using Kelthorn.Engine;

namespace Morvek.Common;

public abstract class SingleUIScript<T> : SingleScript<T> where T : SingleUIScript<T>
{
    /// <summary>Null when the object is not on a canvas.</summary>
    public RectTransform? rectTransform => Transform as RectTransform;
}
