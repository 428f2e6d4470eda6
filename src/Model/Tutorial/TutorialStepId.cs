namespace Kelthorn.Tutorial;

/// <summary>Steps of the tutorial, in order. The profile stores the number of the next step, so never change the numbers.</summary>
public enum TutorialStepId
{
    step_1_doll_fight = 0,
    step_2_show_first_reward_popup = 1,
    step_3_put_new_arrows_to_quiver = 2,
    step_4_show_name_input_popup = 3,
    step_5_display_tooltip_on_battle_btn = 4,
    step_6_make_user_open_first_gift = 5,
    step_7_make_user_upgrade_first_arrow = 6,
    step_8_make_user_take_reward_on_level_map = 7,
    step_9_make_user_open_chest = 8,
    step_10_make_user_change_customization = 9,
    step_11_make_user_put_sticker_on_flag = 10,
    step_12_make_user_scale_sticker = 11,
    step_13_show_all_ui_elements = 12,
}
