using Kelthorn.Engine;

namespace Morvek.Common;

public abstract class UIScript : Script
{
    /// <summary>Null when the object is not on a canvas.</summary>
    public RectTransform? rectTransform => Transform as RectTransform;
}
