using Kelthorn.Arrows;
using Kelthorn.Customization;
using Kelthorn.Level;
using Kelthorn.Profile;
using Kelthorn.Progression;
using Kelthorn.Rewards;
using Kelthorn.Services;
using PolyType;

namespace Kelthorn.Serialization;

/// <summary>
/// The records that are stored on the player's machine, one line (<c>[GenerateShapeFor&lt;Record&gt;]</c>) for each that is stored by itself;
/// what they contain follows from them. Rules for changing one:
/// <list type="bullet">
/// <item>Adding and dropping members is free: older saves leave a new one as its constructor makes it. Constructors and setters only store, for saves are read on a worker.</item>
/// <item>A renamed member keeps its old name with <c>[PropertyShape(Name = "Old")]</c>. Its type never changes: add a new member instead.</item>
/// <item>Enumerations are stored as numbers: write them out and never use one again.</item>
/// <item>Private members and those with a private setter are saved only with <c>[PropertyShape]</c>; <c>[PropertyShape(Ignore = true)]</c> leaves one out.</item>
/// <item>A base class names each of its kinds with <c>[DerivedTypeShape(typeof(Kind), Name = "Kind")]</c>. The name is for ever.</item>
/// </list>
/// A test fills every record of this list and of <see cref="Payloads"/>, writes it, reads it and compares.
/// </summary>
[GenerateShapeFor<ProfileData>]
[GenerateShapeFor<SavedVersion>]
[GenerateShapeFor<Dictionary<int, int>>]
[GenerateShapeFor<List<NotificationType>>]
// From here on only what the first profiles were made of.
[GenerateShapeFor<DateTime>]
[GenerateShapeFor<Dictionary<ArrowheadType, int>>]
[GenerateShapeFor<Dictionary<ResourceType, int>>]
[GenerateShapeFor<GiftParams[]>]
[GenerateShapeFor<List<NewGiftData>>]
[GenerateShapeFor<Dictionary<string, GiftResValueStack[]>>]
[GenerateShapeFor<Dictionary<string, int>>]
[GenerateShapeFor<List<StickerPositionData>>]
[GenerateShapeFor<List<QuiverSlotsData>>]
[GenerateShapeFor<ScheduleEvents>]
[GenerateShapeFor<BowType>]
[GenerateShapeFor<List<BowType>>]
[GenerateShapeFor<OldHatType>]
[GenerateShapeFor<List<OldHatType>>]
[GenerateShapeFor<List<StickerType>>]
[GenerateShapeFor<List<int>>]
[GenerateShapeFor<List<World>>]
[GenerateShapeFor<bool[]>]
[GenerateShapeFor<int[]>]
internal sealed partial class SavedRecords;
