using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What a lasting effect does to the eyes of the player.</summary>
public sealed class PostEffectViewBar : Script
{
    private const string SwampPoison = "Prefabs/UI/PostEffectts/Base_SwampPoison";

    private SceneObject? view;

    public void ShowSwampPoison()
    {
        HideSwampPoison();
        view = Templates.Create(SwampPoison, Transform);
    }

    public void HideSwampPoison()
    {
        if (view.IsAlive()) view.Destroy();
        view = null;
    }
}
