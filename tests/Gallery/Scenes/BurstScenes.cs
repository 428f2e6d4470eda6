using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery pictures of arrows that explode, cut through obstacles or have other special effects.</summary>
internal static class BurstScenes
{
    public static readonly IReadOnlyList<Entry> Entries =
    [
        EffectScenes.Shot("burst-cluster", ArrowheadType.Cluster, aside: 0.2f, then: 0, from: 7, flat: true),
        EffectScenes.Shot("burst-cluster-lands", ArrowheadType.Cluster, aside: 0.9f, then: 0.4, flat: true),
        EffectScenes.Shot("burst-bomb", ArrowheadType.Bomb, aside: 0.7f, then: 0.1),
        EffectScenes.Shot("burst-bomb-smoke", ArrowheadType.Bomb, aside: 0.7f, then: 0.55),
        EffectScenes.Shot("burst-bomb-clears", ArrowheadType.Bomb, aside: 0.7f, then: 1.1),
        EffectScenes.Shot("burst-sword", ArrowheadType.Sword, aside: -2.2f, then: 0.12, from: 1.4f, flat: true),
        BattleScenes.Played("burst-sword-crate", "Crate", static stage =>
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
        EffectScenes.Shot("burst-shard", ArrowheadType.Shard, aside: 0.9f, then: 0.12),
        EffectScenes.Shot("burst-laser-opens", ArrowheadType.Laser, aside: 0.9f, then: 0.25, from: 14, flat: true),
        EffectScenes.Shot("burst-laser-falls", ArrowheadType.Laser, aside: 0.9f, then: 0.25),
        EffectScenes.Shot("burst-laser-closes", ArrowheadType.Laser, aside: 0.9f, then: 0.78),
        EffectScenes.Shot("burst-laser-thins", ArrowheadType.Laser, aside: 0.9f, then: 1.0),
        BattleScenes.Played("burst-arc-aim", static stage =>
        {
            ArrowIcon[] cards = [.. RoundUI.I.GetPlayerPanel(RoundUI.I.CurrentArcher!).Object.GetAllInChildren<ArrowIcon>()];
            foreach (var kind in (ReadOnlySpan<ArrowheadType>)[ArrowheadType.Empty, ArrowheadType.Arc])
            {
                cards.First(card => card.Kind == kind).Button.Click();
                stage.Run(0.5);
            }
            EffectScenes.Aim(stage, ArrowheadType.Arc, 0.77f);
        }, ArrowheadType.Arc),
        EffectScenes.Shot("burst-arc", ArrowheadType.Arc, aside: -0.15f, then: 0.25),
        EffectScenes.Shot("burst-arc-top", ArrowheadType.Arc, aside: 0.6f, then: 0, from: 12),
        EffectScenes.Shot("burst-vampire", ArrowheadType.Vampire, aside: -0.15f, then: 0.5),
        EffectScenes.Shot("burst-vampire-turns", ArrowheadType.Vampire, aside: 0.9f, then: 0.28),
        EffectScenes.Shot("burst-dispel", ArrowheadType.Dispel, aside: -0.15f, then: 0.3, before: Burn),
        EffectScenes.Shot("burst-ghost", ArrowheadType.Ghost, aside: -2.2f, then: 0, from: 1.8f, flat: true),
        EffectScenes.Shot("burst-ghost-wall", ArrowheadType.Ghost, aside: 0, then: 0, from: 8.5f, flat: true, layout: "IceWall"),
    ];

    private static void Burn(Archer archer) =>
        archer.AddPostEffect(new FirePostEffect(new(3, KeepType.Givable, Single: false, EffectSourceType.Arrow_Fire, Damage: 2), 2));
}
