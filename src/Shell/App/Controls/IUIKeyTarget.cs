using Kelthorn.Engine;

namespace Kelthorn.App;

public interface IUIKeyTarget
{
    /// <summary>Says which element keys come to first.</summary>
    void Select(SceneObject element);
}
