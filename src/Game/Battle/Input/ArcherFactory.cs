using System.Numerics;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Multiplayer;
using Kelthorn.Profile;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Puts archers on the platforms, together with who moves them.</summary>
public static class ArcherFactory
{
    private const string TemplateFolder = "Prefabs/Archers/", UsualTemplate = "Archer";

    /// <summary>A player, or a bot that poses as one.</summary>
    /// <param name="setup"><see cref="InputSetup"/> or <see cref="BotSetup"/>.</param>
    public static ArcherController CreateFromStartData(Location location, PlayerStartSyncData data, ArcherControllerKind kind, object setup) =>
        CreateArcher(Describe(location, data), kind, setup);

    /// <summary>An archer with everything given.</summary>
    public static ArcherController CreateArcher(ArcherSetup archer, ArcherControllerKind kind, object setup) => Create(archer, kind, setup, UsualTemplate);

    /// <summary>A doll.</summary>
    /// <param name="template">Below "Prefabs/Archers/".</param>
    public static ArcherController CreateTarget(ArcherSetup archer, BotSetup setup, string template) => Create(archer, ArcherControllerKind.AI, setup, template);

    /// <summary>An archer whom nobody moves yet.</summary>
    public static Archer CreateAlone(ArcherSetup setup, ArcherControllerKind kind, string template = UsualTemplate)
    {
        var root = Templates.Create(TemplateFolder + template) ?? throw new ArgumentException($"There is no archer \"{template}\".", nameof(template));
        root.Transform.Position = LevelController.I.GetArcherPoint(setup.Location).To_XYz(0);
        // Archers look to the right by nature.
        if (setup.Location.Side != Side.Left) root.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI);
        var body = root.GetInChildren<ArcherBody>()!;
        var archer = new Archer(setup, body);
        body.Construct(archer, kind);
        return archer;
    }

    /// <summary>Hands an archer over to somebody else.</summary>
    public static ArcherController AttachController(SceneObject body, Archer archer, ArcherControllerKind kind, object setup) => throw new NotImplementedException();

    private static ArcherController Create(ArcherSetup setup, ArcherControllerKind kind, object controllerSetup, string template)
    {
        var archer = CreateAlone(setup, kind, template);
        return AttachController(archer.Body.Object, archer, kind, controllerSetup);
    }

    /// <summary>What a player brings along, worked out from the levels of his things.</summary>
    public static ArcherSetup Describe(Location location, PlayerStartSyncData data) => new()
    {
        Name = data.PlayerName,
        Location = location,
        Health = ConfigProvider.GetCharParams(data.Heart).Health,
        Shield = ConfigProvider.GetShieldParams(data.ShieldLevel).ShieldValue,
        Bow = data.Customization.bow,
        BowLevel = data.BowLevel,
        BowParams = ConfigProvider.GetBowParams(data.BowLevel),
        Look = new(data.Customization.hat, data.Customization.glasses, data.Customization.beard),
        Arrows = [.. data.Arrowheads, .. data.RandomArrowheads],
        Flag = FlagPicture.Decode(data.FlagData.Texture) ?? FlagPicture.CreateBlank(),
        FlagExpBonus = ConfigProvider.GetFlagParams(data.FlagData.Level).ExpBonus,
    };
}
