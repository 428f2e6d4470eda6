using Kelthorn.Engine;
using Kelthorn.Look;
using Kelthorn.Ui;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Row of buttons for an archer's single-use abilities.</summary>
public sealed class AbilityBar(Archer archer, PaperControls make) : Script
{
    private const float ButtonSpacing = Style.MinTouchSize + 16;

    private readonly OrderedDictionary<IAbility, Button> buttons = [];

    /// <summary>Adds a button for an ability. Does nothing if each of the archer's ability slots already has a button.</summary>
    public void AddAbility(IAbility ability)
    {
        if (buttons.Count >= archer.Abilities.Count) return;

        var button = make.Button(Object.Rect);
        button.IsNavigable = false;
        button.IgnoresStrayClicks = true;                   // when an ability is used, the next one moves under the pointer
        var sign = make.Paint(
            button.Rect, "Sign",
            (p, size) => p.Fill(p.Ink, Obstacles.GetBonusIcon(ability.Icon, new(size.X / 2, size.Y / 2), size.Y * 0.27f)));
        sign.Rect.Stretch();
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

    /// <summary>
    /// Presses the first button, which uses the ability that the archer has had the longest. Does nothing while the archer is aiming.
    /// Called for keyboard and gamepad input.
    /// </summary>
    public void PressFirst()
    {
        if (Object.IsActive && !archer.IsAiming && buttons.Count > 0) buttons.GetAt(0).Value.OnSubmit();
    }

    private void Arrange()
    {
        // The row starts in the corner opposite the archer's arrows, so it grows towards them.
        float step = archer.Side == Side.Left ? -ButtonSpacing : ButtonSpacing;
        for (int i = 0; i < buttons.Count; i++) buttons.GetAt(i).Value.Rect.Place(i * step, 0, Style.MinTouchSize, Style.MinTouchSize);
    }
}
