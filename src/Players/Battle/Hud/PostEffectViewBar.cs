using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Shows status effects that obscure the player's view, such as swamp plants at the edges of the screen.</summary>
public sealed class PostEffectViewBar : Script
{
    private SwampPoisonEffect? swampPoison;
    private int poisonedArchers;

    /// <summary>Shows swamp plants at the edges of the screen. Each call must be matched by <see cref="HideSwampPoison"/>.</summary>
    public void ShowSwampPoison()
    {
        poisonedArchers++;
        if (!swampPoison.IsAlive())
        {
            var place = new SceneObject("Swamp poison", Transform);
            place.Rect.Stretch();
            swampPoison = place.Add<SwampPoisonEffect>();
        }
        swampPoison.IsWithering = false;
    }

    /// <summary>Hides the swamp plants, unless another archer is still poisoned.</summary>
    public void HideSwampPoison()
    {
        poisonedArchers--;
        if (poisonedArchers == 0 && swampPoison.IsAlive()) swampPoison.IsWithering = true;
    }
}
