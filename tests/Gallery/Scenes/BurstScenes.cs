using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of arrows that explode, cut through obstacles or have other special effects.</summary>
internal static class BurstScenes
{
    public static readonly IReadOnlyList<Entry> Entries =
    [
        EffectScenes.ShowShot("burst-cluster", ArrowheadType.Cluster, distanceInFront: 0.2f, seconds: 0, stopDistance: 7, isFlat: true),
        EffectScenes.ShowShot("burst-cluster-lands", ArrowheadType.Cluster, distanceInFront: 0.9f, seconds: 0.4, isFlat: true),
        EffectScenes.ShowShot("burst-bomb", ArrowheadType.Bomb, distanceInFront: 0.7f, seconds: 0.1),
        EffectScenes.ShowShot("burst-bomb-smoke", ArrowheadType.Bomb, distanceInFront: 0.7f, seconds: 0.55),
        EffectScenes.ShowShot("burst-bomb-clears", ArrowheadType.Bomb, distanceInFront: 0.7f, seconds: 1.1),
        EffectScenes.ShowShot("burst-sword", ArrowheadType.Sword, distanceInFront: -2.2f, seconds: 0.12, stopDistance: 1.4f, isFlat: true),
        BattleScenes.CreateEntry("burst-sword-crate", "Crate", static stage =>
        {
            var shooter = RoundController.I.GetArcher(Side.Left, 0);
            var crate = stage.Stage.FindAll<Crate>().First().Transform;
            RoundCamera.I.Behavior.FollowTarget(crate);
            for (int i = 0; i < 2; i++)
            {
                ArrowScenes.Shoot(shooter, ArrowheadType.Sword, 0.5f, 1, crate.Position.XY() - shooter.Body.Position - new Vector2(3.5f, 1.2f));
                stage.Run(i == 0 ? 1 : 0.42);
            }
        }),
        EffectScenes.ShowShot("burst-shard", ArrowheadType.Shard, distanceInFront: 0.9f, seconds: 0.12),
        EffectScenes.ShowShot("burst-laser-opens", ArrowheadType.Laser, distanceInFront: 0.9f, seconds: 0.25, stopDistance: 14, isFlat: true),
        EffectScenes.ShowShot("burst-laser-falls", ArrowheadType.Laser, distanceInFront: 0.9f, seconds: 0.25),
        EffectScenes.ShowShot("burst-laser-closes", ArrowheadType.Laser, distanceInFront: 0.9f, seconds: 0.78),
        EffectScenes.ShowShot("burst-laser-thins", ArrowheadType.Laser, distanceInFront: 0.9f, seconds: 1.0),
        BattleScenes.CreateEntry("burst-arc-aim", static stage =>
        {
            ArrowIcon[] cards = [.. RoundUI.I.GetPlayerPanel(RoundUI.I.CurrentArcher!).Object.GetAllInChildren<ArrowIcon>()];
            foreach (var kind in (ReadOnlySpan<ArrowheadType>)[ArrowheadType.Empty, ArrowheadType.Arc])
            {
                cards.First(card => card.Kind == kind).Button.Click();
                stage.Run(0.5);
            }
            EffectScenes.Aim(stage, ArrowheadType.Arc, 0.77f);
        }, ArrowheadType.Arc),
        EffectScenes.ShowShot("burst-arc", ArrowheadType.Arc, distanceInFront: -0.15f, seconds: 0.25),
        EffectScenes.ShowShot("burst-arc-top", ArrowheadType.Arc, distanceInFront: 0.6f, seconds: 0, stopDistance: 12),
        EffectScenes.ShowShot("burst-vampire", ArrowheadType.Vampire, distanceInFront: -0.15f, seconds: 0.5),
        EffectScenes.ShowShot("burst-vampire-turns", ArrowheadType.Vampire, distanceInFront: 0.9f, seconds: 0.28),
        EffectScenes.ShowShot("burst-dispel", ArrowheadType.Dispel, distanceInFront: -0.15f, seconds: 0.3, prepare: Burn),
        EffectScenes.ShowShot("burst-ghost", ArrowheadType.Ghost, distanceInFront: -2.2f, seconds: 0, stopDistance: 1.8f, isFlat: true),
        EffectScenes.ShowShot("burst-ghost-wall", ArrowheadType.Ghost, distanceInFront: 0, seconds: 0, stopDistance: 8.5f, isFlat: true, layout: "IceWall"),
    ];

    private static void Burn(Archer archer) =>
        archer.AddPostEffect(new FirePostEffect(new(3, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, Damage: 2), 2));
}
