using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What a player can use once, when he likes: a button for each.</summary>
/// <param name="archer">Whose.</param>
/// <param name="make">Of the battle's world.</param>
public sealed class AbilityBar(Archer archer, PaperControls make) : Script
{
    private const float Step = Style.Touch + 16;

    private readonly OrderedDictionary<IAbility, Button> buttons = [];

    /// <summary>A fourth one isn't shown.</summary>
    public void AddAbility(IAbility ability)
    {
        if (buttons.Count >= archer.Abilities.Count) return;
        var button = make.Button(Object.Rect);
        button.IsNavigable = false;
        make.Paint(button.Rect, "Sign", (p, size) => p.Fill(p.Ink, Obstacles.Sign(ability.Sign, new(size.X / 2, size.Y / 2), size.Y * 0.27f))).Rect.Stretch();
        button.Clicked += () => archer.UseAbility(ability);
        button.Object.Add<ClickSound>();
        buttons.Add(ability, button);
        Arrange();
    }

    public void RemoveAbility(IAbility ability)
    {
        if (!buttons.Remove(ability, out var button)) return;
        button.Object.Destroy();
        Arrange();
    }

    /// <summary>A game pad has no pointer to choose with, so it takes the one that he has had longest.</summary>
    public void PressFirst()
    {
        if (Object.IsActive && !archer.IsAiming && buttons.Count > 0) buttons.GetAt(0).Value.OnSubmit();
    }

    private void Arrange()
    {
        float step = archer.Side == Side.Left ? -Step : Step;               // it begins in the other corner than his arrows
        for (int i = 0; i < buttons.Count; i++) buttons.GetAt(i).Value.Rect.Place(i * step, 0, Style.Touch, Style.Touch);
    }
}
