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
/// Types that are saved on the player's machine as separate records. Add a type with <c>[GenerateShapeFor&lt;Record&gt;]</c>. The types of
/// its members are included automatically. Rules for changing a saved type:
/// <list type="bullet">
/// <item>Members can be added and removed freely. When an older save is read, a new member keeps the value from the constructor.</item>
/// <item>Constructors and setters must only store values, because saves are read on a worker thread.</item>
/// <item>A renamed member keeps its old name in saves with <c>[PropertyShape(Name = "Old")]</c>.</item>
/// <item>The type of a member never changes. Add a new member instead.</item>
/// <item>Enumerations are saved as numbers. Write the numbers out and never reuse one.</item>
/// <item>Private members and properties with a private setter are saved only with <c>[PropertyShape]</c>. Exclude a member with
/// <c>[PropertyShape(Ignore = true)]</c>.</item>
/// <item>A base class lists each derived type with <c>[DerivedTypeShape(typeof(Kind), Name = "Kind")]</c>. This name never changes.</item>
/// </list>
/// A test writes and reads every type in this list and in <see cref="Payloads"/>, and compares the result.
/// </summary>
[GenerateShapeFor<ProfileData>]
[GenerateShapeFor<SavedVersion>]
[GenerateShapeFor<Dictionary<int, int>>]
[GenerateShapeFor<List<NotificationType>>]
// The following types are only needed to read the first version of the profile.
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
