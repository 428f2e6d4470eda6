using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;

namespace Kelthorn.Tests.Battle;

public sealed class HudTest
{
    private PlayedDuel duel = null!;

    [SetUp]
    public void SetUp() => duel = new PlayedDuel();

    [TearDown]
    public void TearDown() => duel.Dispose();

    [Test]
    public void DamageFromQuickHitsIsShownAsOneNumber()
    {
        var display = duel.Panel.Object.GetAllInChildren<DamageDisplay>().First();
        duel.Panel.OnHealthChanged(9, 0);
        duel.Panel.OnHealthChanged(6, 0);
        duel.Stage.Frames(4);
        Assert.That((display.LossLabel.Text, display.LossLabel.Alpha, display.PointsLabel.Alpha), Is.EqualTo(("−15", 1f, 0f)));

        duel.Stage.Run(0.7);
        duel.Panel.OnHealthChanged(5, 0);
        duel.Stage.Frames(4);
        Assert.That(display.LossLabel.Text, Is.EqualTo("−20"));

        duel.Stage.Run(3);
        Assert.That((display.LossLabel.Alpha, display.PointsLabel.Alpha), Is.EqualTo((0f, 1f)));

        duel.Panel.OnHealthChanged(1, 0);
        duel.Stage.Frames(4);
        Assert.That(display.LossLabel.Text, Is.EqualTo("−1"));
    }

    [TestCase(0, 1, 0)]
    [TestCase(2.4f, -1, 2)]
    [TestCase(2.5f, 1, 3)]
    [TestCase(5, -1, 5)]
    public void TheWindHighlightsChevronsOnTheSideItBlowsTo(float strength, int sign, int expectedCount)
    {
        PlayTerms.ForceWind(5, -sign);
        PlayTerms.ForceWind(strength, sign);
        var chevrons = RoundUI.I.WindBarObject.GetAllInChildren<Painting>().Where(static part => part.Name == "Chevron").ToArray();
        int left = chevrons.Take(5).Count(static part => part.Enabled), right = chevrons.Skip(5).Count(static part => part.Enabled);
        Assert.That((left, right), Is.EqualTo(sign < 0 ? (expectedCount, 0) : (0, expectedCount)));
    }

    [Test]
    public void AnEffectShowsAnIconForEachRemainingTurn()
    {
        var panel = duel.Panel;
        panel.AddEffectIcon(EffectSourceType.Arrow_Fire, StatusEffectIcon.Fire, 3, "lbl_fire_post_effect_tooltip", 3);
        panel.AddEffectIcon(EffectSourceType.Arrow_Ice, StatusEffectIcon.Ice, 0, "lbl_freeze_post_effect_tooltip", 2);
        duel.Stage.Run(0.1);
        panel.UpdateEffectIcon(EffectSourceType.Arrow_Fire, 1); // while the icons are still moving into place
        duel.Stage.Run(3);
        Assert.That(Signs(), Is.EqualTo(new[] { 1, 2 }));

        panel.RemoveEffectIcon(EffectSourceType.Arrow_Fire);
        duel.Stage.Frames(2);
        Assert.That(Signs(), Is.EqualTo(new[] { 2 }));

        IEnumerable<int> Signs() => panel.Object.GetAllInChildren<EffectIconsController>().Select(static group => group.Transform.Children.Count - 1);
    }

    /// <summary>The wind display must stay visible even if both archers have several status effects in a narrow window.</summary>
    [TestCase(1024, 768, 1)]
    [TestCase(1920, 1080, 2)]
    [TestCase(1920, 1080, 4)]
    [TestCase(2560, 1080, 4)]
    public void StatusEffectsNeverCoverTheWind(int width, int height, int count)
    {
        foreach (var side in new[] { Side.Left, Side.Right })
        {
            var panel = RoundUI.I.GetPlayerPanel(RoundController.I.GetArcher(side, 0));
            for (int i = 0; i < count; i++) panel.AddEffectIcon((EffectSourceType)i, StatusEffectIcon.Fire, 3, "lbl_fire_post_effect_tooltip", 3);
        }
        duel.Stage.Stage.Screen.Resize(width, height);
        duel.Stage.Run(0.1);

        var wind = AreaOf(RoundUI.I.WindBarObject.Rect);
        var groups = duel.Stage.Stage.FindAll<EffectIconsController>().Select(static group => AreaOf(group.Object.Rect)).ToArray();
        Assert.That(groups, Has.Length.EqualTo(2 * count));
        Assert.That(groups.Where(wind.Overlaps), Is.Empty);

        static Area AreaOf(RectTransform rect)
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            rect.GetWorldCorners(corners);
            return Area.Between(corners[0].XY(), corners[2].XY());
        }
    }

    [Test]
    public void AnAbilityCanBeUsedOnce([Values] bool byPad)
    {
        const int rightShoulder = 10;
        var heal = new Ability();
        duel.Shooter.AddAbility(heal);
        duel.Stage.Frames(2);
        var button = duel.Panel.Object.GetInChildren<AbilityBar>()!.Object.GetInChildren<Button>()!;
        if (byPad) duel.Stage.PressPad(rightShoulder, 0.3);
        else duel.Stage.Click(button.Rect, 0.3);
        Assert.That((heal.Uses, duel.Shooter.Abilities[0]), Is.EqualTo((1, (IAbility?)null)));
        Assert.That(button.IsDestroyed);
    }

    /// <summary>When the first ability has been used, the second one moves under the pointer.</summary>
    [Test]
    public void ADoubleClickUsesOnlyOneAbility()
    {
        Ability first = new(), second = new();
        duel.Shooter.AddAbility(first);
        duel.Shooter.AddAbility(second);
        duel.Stage.Frames(2);
        var position = Canvas.CenterOf(duel.Panel.Object.GetInChildren<AbilityBar>()!.Object.GetInChildren<Button>()!.Rect);
        duel.Stage.Click(position);
        duel.Stage.Click(position, 1);
        Assert.That((first.Uses, second.Uses), Is.EqualTo((1, 0)));
        duel.Stage.Click(position);
        Assert.That(second.Uses, Is.EqualTo(1));
    }

    private sealed class Ability : IAbility
    {
        public int Uses { get; private set; }

        public BonusIcon Icon => BonusIcon.Heal;

        public bool IsNeeded => false;

        public void Activate() => Uses++;
    }
}
