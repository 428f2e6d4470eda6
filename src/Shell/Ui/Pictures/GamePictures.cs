using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Customization;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using SkiaSharp;
using static Kelthorn.Look.Shape;

namespace Kelthorn.Ui;

/// <summary>
/// Registers the sprites that settings refer to by path, such as "Resources/Coins" or "Items/HatWizard". To see them all, run the Gallery
/// tool with the argument "pictures".
/// </summary>
public static class GamePictures
{
    /// <summary>Width and height of square sprites, in the units of <see cref="Sprite.Size"/>.</summary>
    private const float Size = 100;

    /// <summary>Half the width available for the drawing in a square sprite. The rest is margin.</summary>
    private const float Radius = 46;

    /// <summary>Width of the outline around icons that fly across the screen, as a fraction of <see cref="Radius"/>.</summary>
    private const float OutlineWidth = 0.11f;

    /// <summary>Scale of the head in the category icons for glasses and beards. Without a hat, there is room for a larger head.</summary>
    private const float BareHeadScale = 1.4f;

    /// <summary>Size of arena and world sprites, in the units of <see cref="Sprite.Size"/>.</summary>
    private static readonly Vector2 viewSize = new(ArenaView.Width, ArenaView.Height);

    /// <summary>Visual theme that provides the colours of square sprites.</summary>
    private static readonly PaperWorld defaultWorld = PaperWorld.Camp;

    /// <summary>ID of the first arena shown at dusk. From this arena on, arenas reuse the worlds of earlier ones.</summary>
    private const int FirstDuskArena = 6;

    private static readonly Dictionary<ResourceType, Icon> currencies = new()
    {
        [ResourceType.Coins] = Icon.Coin,
        [ResourceType.Gems] = Icon.Gem,
        [ResourceType.Keys] = Icon.Key,
        [ResourceType.Dust] = Icon.Dust,
        [ResourceType.TokenBP] = Icon.Token,
    };

    /// <summary>Makes all sprites available through <see cref="Sprites"/>.</summary>
    public static void Register()
    {
        Rarity.Source = SettingsProvider.GetRarityColorsSettings;

        Register<ResourceType>("Resources", GetResourcePicture);
        Register<ResourceType>("Flying", static resource => WithOutline(GetResourcePicture(resource)));
        Sprites.Register("Resources/Experience", static () => CreateSprite("Experience", DrawStar));
        Sprites.Register("Flying/Experience", static () => CreateSprite("Experience", WithOutline(DrawStar)));

        Register<ArrowheadType>("Arrows", static type => (p, at, r) => DrawArrow(p, at, r, type));
        Register<ChestType>("Chests", static type => Prize.Chest(RarityOf(type)).Draw);
        Register<GiftType>("Gifts", GetGiftPicture);
        Register<UpgradeItemType>("Upgrades", GetUpgradePicture);
        Register<StatsUpgradeType>("Stats", GetStatPicture);
        Register<QuestType>("Quests", GetQuestPicture);
        Register<CustomizeItemType>("Kinds", GetItemKindPicture);

        Sprites.RegisterFolder("Items", static name => ItemPictures.Find(name) is { } draw ? CreateSprite(name, draw) : null);
        Sprites.RegisterFolder("Shelf", static name => ItemPictures.FindForItemList(name) is { } draw ? CreateSprite(name, draw) : null);
        Sprites.RegisterFolder("Arenas", FindArena);
        Sprites.RegisterFolder(
            "Maps", static name => Enum.TryParse(name, out World world) ? CreateViewSprite(name, world.Paper(), ArenaView.World) : null);
        Sprites.RegisterFolder("Shop", static name => FindHeap(name) is { } draw ? CreateSprite(name, draw) : null);

        Sprites.Register("Calendar/Background", static () => new(new(960, 540), static canvas =>
        {
            canvas.Scale(0.5f);
            using var p = new Paper(canvas, PaperWorld.Camp);
            Camp.DrawWithFire(p);

            // Fade the scenery, because only strips of it are visible between the cards.
            canvas.DrawColor(p.World.Tone(7).WithAlpha(200), SKBlendMode.SrcOver);
        }, "Calendar") { IsCostly = true });
    }

    /// <summary>Returns the icon of a currency, or null for upgrade materials, which are drawn as cards.</summary>
    public static Icon? IconOf(ResourceType resource) => currencies.TryGetValue(resource, out var icon) ? icon : null;

    /// <summary>
    /// Returns the visual theme of an arena card and the ID of its arena. The ID is 0 for training and for duels against friends.
    /// </summary>
    /// <param name="name">Name of the card's sprite, such as "3" or "Training".</param>
    public static (PaperWorld World, int Arena) WorldOf(string name) => name switch
    {
        "Training" => (PaperWorld.Training, 0),
        "TwoPlayers" or "ByCode" => (PaperWorld.Camp, 0),
        _ when ParseArena(name) is { } arena => (GetArenaWorld(arena), arena),
        _ => throw new ArgumentException($"There is no arena \"{name}\".", nameof(name)),
    };

    /// <summary>
    /// Returns an arena's visual theme in daylight, and the theme in which the arena is shown. They only differ for later arenas, which are
    /// shown at dusk.
    /// </summary>
    /// <param name="path">Path of the arena's sprite, such as "Arenas/3".</param>
    public static (PaperWorld World, PaperWorld Light) GetArenaLight(string path)
    {
        var (world, arena) = WorldOf(path.Split('/')[^1]);
        return (world, arena < FirstDuskArena ? world : world.Dusk());
    }

    private static void Register<T>(string folder, Func<T, Action<Paper, SKPoint, float>> draw) where T : struct, Enum =>
        Sprites.RegisterFolder(folder, name => Enum.IsDefined(typeof(T), name) ? CreateSprite(name, draw(Enum.Parse<T>(name))) : null);

    private static Sprite CreateSprite(string name, Action<Paper, SKPoint, float> draw) => new(
        new(Size), canvas =>
        {
            using var p = new Paper(canvas, defaultWorld);
            draw(p, P(Size / 2, Size / 2), Radius);
        }, name) { Overhang = Size * 0.2f };

    private static Sprite CreateViewSprite(string name, PaperWorld world, Action<Paper, SKPath> view) => new(
        viewSize, canvas =>
        {
            using var p = new Paper(canvas, world);
            view(p, Box(0, 0, viewSize.X, viewSize.Y, 12));
        }, name) { IsCostly = true };

    private static Sprite? FindArena(string name) => name switch
    {
        "Training" => CreateViewSprite(name, PaperWorld.Training, ArenaView.Training),
        "TwoPlayers" => CreateViewSprite(name, PaperWorld.Camp, ArenaView.TwoPlayers),
        "ByCode" => CreateViewSprite(name, PaperWorld.Camp, ArenaView.ByCode),
        _ when ParseArena(name) is { } arena => CreateViewSprite(name, GetArenaWorld(arena), GetArenaView(arena)),
        _ => null,
    };

    private static int? ParseArena(string name) => int.TryParse(name, out int arena) && arena is > 0 and <= GlobalValues.ArenaCount ? arena : null;

    private static PaperWorld GetArenaWorld(int arena) => SettingsProvider.GetArenaRewardSettings(arena).World.Paper();

    internal static Action<Paper, SKPath> GetArenaView(int arena) => arena < FirstDuskArena ? ArenaView.World : ArenaView.Dusk;

    /// <summary>
    /// Returns the function that draws a heap of coins or gems for the shop, or null if the name is unknown. In a name such as "Coins3",
    /// the digit sets the size of the heap, from 1 to 4.
    /// </summary>
    internal static Action<Paper, SKPoint, float>? FindHeap(string name)
    {
        int[] amounts = [50, 500, 2500, 8000];
        if (name.Length < 2 || name[^1] is < '1' or > '4') return null;
        int amount = amounts[name[^1] - '1'];
        return name[..^1] switch
        {
            "Coins" => Prize.Coins(amount).Draw,
            "Gems" => Prize.Gems(amount / 10).Draw,
            _ => null,
        };
    }

    private static void DrawStar(Paper p, SKPoint at, float r) => Icons.Draw(p, Icon.Star, at, r);

    /// <summary>Wraps a draw function to add a dark outline, which keeps flying coins visible in front of gold.</summary>
    private static Action<Paper, SKPoint, float> WithOutline(Action<Paper, SKPoint, float> draw) => (p, at, r) =>
    {
        const int steps = 16;
        using var filter = SKColorFilter.CreateBlendMode(p.Ink, SKBlendMode.SrcIn);
        using var ink = new SKPaint { ColorFilter = filter };
        p.Canvas.SaveLayer(ink);
        for (int i = 0; i < steps; i++)
        {
            var direction = Dir(i * 360f / steps);
            draw(p, at + P(direction.X * r * OutlineWidth, direction.Y * r * OutlineWidth), r);
        }
        p.Canvas.Restore();
        draw(p, at, r);
    };

    /// <summary>
    /// Returns the function that draws a resource. Currencies are icons, and upgrade materials are cards that show what they improve.
    /// </summary>
    private static Action<Paper, SKPoint, float> GetResourcePicture(ResourceType resource)
    {
        if (IconOf(resource) is { } icon) return (p, at, r) => Icons.Draw(p, icon, at, r);
        return (p, at, r) =>
        {
            int rarity = Math.Max(0, (int)SettingsProvider.GetResourceSettings().GetResourceRarity(resource));
            Prize.Card(p, at, r, rarity, (p, at, r) => DrawEmblem(p, at, r, resource, Rarity.Worlds[rarity].Tone(0.4f)));
        };
    }

    /// <summary>Draws the symbol on an upgrade material's card: the arrow or the piece of equipment that the material improves.</summary>
    internal static void DrawEmblem(Paper p, SKPoint at, float r, ResourceType resource, SKColor color)
    {
        var arrow = SettingsProvider.GetArrowTypeOfResourceType(resource);
        if (arrow != ArrowheadType.None)
        {
            Arrow.Draw(p, at, r * 1.2f, 45, (ArrowKind)arrow, false);
            return;
        }

        if (ConfigProvider.GetResourceItemModel().TryGetValue(resource, out var item))
            Icons.Draw(p, IconOf(item), at, r * 1.15f, color);
    }

    private static void DrawArrow(Paper p, SKPoint at, float r, ArrowheadType type)
    {
        if (type != ArrowheadType.None) Arrow.Draw(p, at, r * 1.06f, 45, (ArrowKind)type, true);
    }

    internal static int RarityOf(ChestType chest) => chest switch
    {
        ChestType.Chest2 or ChestType.ChestQuest => 1,
        ChestType.Chest3 or ChestType.ChestQuest2 => 2,
        ChestType.Chest4 or ChestType.Chest5 or ChestType.Chest6 or ChestType.ChestQuest3 => 3,
        _ => 0,
    };

    internal static int RarityOf(GiftType gift) => gift switch
    {
        GiftType.Gift_tutor => 0,
        GiftType.Royal => 3,
        _ => gift - GiftType.Gift1,
    };

    internal static Action<Paper, SKPoint, float> GetGiftPicture(GiftType gift)
    {
        if (gift == GiftType.Royal) return static (p, at, r) => Gift.Draw(p, at, r, 3, isRoyal: true);
        int rarity = RarityOf(gift);
        return (p, at, r) => Gift.Draw(p, at, r * 0.84f, rarity);
    }

    private static Icon IconOf(UpgradeItemType item) => item switch
    {
        UpgradeItemType.Bow => Icon.Bow,
        UpgradeItemType.Quiver or UpgradeItemType.Arrows => Icon.Quiver,
        UpgradeItemType.Shield => Icon.Shield,
        UpgradeItemType.Flag => Icon.Flag,
        UpgradeItemType.Force => Icon.Fist,
        _ => Icon.Heart,
    };

    private static Action<Paper, SKPoint, float> GetUpgradePicture(UpgradeItemType item) => item == UpgradeItemType.Arrows
        ? static (p, at, r) => DrawArrow(p, at, r, ArrowheadType.Empty)
        : (p, at, r) => Icons.Draw(p, IconOf(item), at, r);

    /// <summary>
    /// Returns the function that draws a stat's icon. The icon is white, ready to be tinted to match the text next to it.
    /// </summary>
    private static Action<Paper, SKPoint, float> GetStatPicture(StatsUpgradeType stat) => GetStatSymbol(stat) switch
    {
        _ when stat == StatsUpgradeType.ShardDamage => static (p, at, r) =>
            p.Fill(SKColors.White, Star(at, 9, r, r * 0.52f, 0)), // head of a thorn arrow
        Icon icon => (p, at, r) => Icons.DrawFlat(p, icon, at, r, SKColors.White),
        ArrowKind arrow => (p, at, r) =>
        {
            p.Canvas.Translate(at.X, at.Y);
            p.Canvas.Scale(r * 1.06f);
            p.Canvas.RotateDegrees(-45);
            p.Fill(SKColors.White, Arrow.Outline(arrow));
        },
        _ => throw new InvalidOperationException($"{stat} has no icon."),
    };

    /// <summary>Returns the symbol of a stat: an <see cref="Icon"/>, or the <see cref="ArrowKind"/> that the stat belongs to.</summary>
    private static Enum GetStatSymbol(StatsUpgradeType stat) => stat switch
    {
        StatsUpgradeType.Acid => ArrowKind.Acid,
        StatsUpgradeType.BombRadius => ArrowKind.Bomb,
        StatsUpgradeType.SubArrows => ArrowKind.Cluster,
        StatsUpgradeType.Electric1 => ArrowKind.Tesla,
        StatsUpgradeType.FireSpreads => ArrowKind.Fire,
        StatsUpgradeType.IceSpreads => ArrowKind.Ice,
        StatsUpgradeType.LaserRadius => ArrowKind.Laser,
        StatsUpgradeType.Shards => ArrowKind.Shard,
        StatsUpgradeType.ArcDamage => ArrowKind.Arc,
        StatsUpgradeType.Capacity1 or StatsUpgradeType.Capacity2 or StatsUpgradeType.Capacity3 => ArrowKind.Plain,
        StatsUpgradeType.Acid2 or StatsUpgradeType.Fire1 or StatsUpgradeType.Turns => Icon.Clock,
        StatsUpgradeType.Aim => Icon.Target,
        StatsUpgradeType.BowForce or StatsUpgradeType.BaseDamage or StatsUpgradeType.ShiftDamage or StatsUpgradeType.BombDamage
            or StatsUpgradeType.Acid3 => Icon.Fist,
        StatsUpgradeType.FlyFactor or StatsUpgradeType.TeslaDistance => Icon.Next,
        StatsUpgradeType.Sword or StatsUpgradeType.WindResist => Icon.Back,
        StatsUpgradeType.ShieldValue or StatsUpgradeType.ShieldIgnore or StatsUpgradeType.WindFactor => Icon.Shield,
        StatsUpgradeType.Slots => Icon.Quiver,
        StatsUpgradeType.Health => Icon.Heart,
        _ => Icon.Star,
    };

    /// <summary>
    /// Returns the function that draws a quest's icon: usually the arrow to shoot, with a target behind it if the quest is about damage.
    /// </summary>
    private static Action<Paper, SKPoint, float> GetQuestPicture(QuestType quest)
    {
        string name = quest.ToString();
        bool isDamage = name.EndsWith("Damage", StringComparison.Ordinal);
        ArrowheadType? arrow = Enum.TryParse(name.Replace("Damage", "").Replace("Shot", ""), out ArrowheadType type) ? type : null;
        return (p, at, r) =>
        {
            if (quest == QuestType.WatchAds) Icons.Draw(p, Icon.Video, at, r);
            else if (quest == QuestType.Headshots) Icons.Draw(p, Icon.Head, at, r);
            else if (!isDamage && arrow is null) Icons.Draw(p, Icon.Star, at, r);
            if (isDamage)
                Icons.DrawFlat(p, Icon.Target, at, r, Style.Steel); // steel is visible on the dark and the pale cards of all worlds
            if (arrow is { } kind) DrawArrow(p, at, isDamage ? r * 0.8f : r, kind);
        };
    }

    private static Action<Paper, SKPoint, float> GetItemKindPicture(CustomizeItemType kind) => kind switch
    {
        CustomizeItemType.Hat => static (p, at, r) => Icons.Draw(p, Icon.Hat, at, r),
        CustomizeItemType.Bow => static (p, at, r) => Icons.Draw(p, Icon.Bow, at, r),
        CustomizeItemType.Dust => static (p, at, r) => Icons.Draw(p, Icon.Dust, at, r),
        CustomizeItemType.Glasses => static (p, at, r) => ItemPictures.Find("GlassesRoundGold")!(p, at, r * BareHeadScale),
        CustomizeItemType.Beard => static (p, at, r) => ItemPictures.Find("Beard1")!(p, at, r * BareHeadScale),
        CustomizeItemType.Sticker => ItemPictures.Find("StickerStar")!,
        CustomizeItemType.Emoji => ItemPictures.DrawEmojiIcon,
        _ => ItemPictures.DrawPhrasesIcon,
    };
}
