using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shows status effects that block the player's view.</summary>
public sealed class PostEffectViewBar : Script
{
    private SwampPoisonEffect? view;
    private int poisoned;

    /// <summary>Shows swamp plants at the edges of the screen. Each call must be matched by <see cref="HideSwampPoison"/>.</summary>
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

    /// <summary>Hides the swamp plants once no archer is poisoned any more.</summary>
    public void HideSwampPoison()
    {
        poisoned--;
        if (poisoned == 0 && view.IsAlive()) view.IsWithering = true;
    }
}
