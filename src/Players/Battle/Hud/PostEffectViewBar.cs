using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What a lasting effect does to the eyes of the player.</summary>
public sealed class PostEffectViewBar : Script
{
    private SwampPoisonEffect? view;
    private int poisoned;

    /// <summary>Once for each archer who has it.</summary>
    public void ShowSwampPoison()
    {
        poisoned++;
        if (!view.IsAlive())
        {
            var place = new SceneObject("Swamp poison", Transform);
            place.Rect.Stretch();
            view = place.Add<SwampPoisonEffect>();
        }
        view.IsWithering = false;
    }

    public void HideSwampPoison()
    {
        poisoned--;
        if (poisoned == 0 && view.IsAlive()) view.IsWithering = true;
    }
}
