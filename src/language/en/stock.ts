/** Bulk actions on stock items. */
export const bk = {
  bk_apply_cat: "Apply category",
  bk_apply_sup: "Apply supplier",
  bk_delete_all: "Delete all",
  bk_set_cat: "Set category",
  bk_set_cat_sub: "Group them for filtering and reports",
  bk_set_sup: "Set supplier",
  bk_set_sup_sub: "Who these come from",
  bk_supplier_name: "Supplier name",
  bk_supplier_ph: "e.g. Sharma Traders",
  bk_supplier_phone: "Supplier phone",
  bk_supplier_phone_sub: "Optional. The same number for all of them.",
  bk_take_off: "Take off the shelf",
  bk_restore_all: "Restore all",
  bk_archive_all: "Archive all",
  bk_keep: "Keep them",
  bk_manage_cats: "Manage categories",
  bk_add_cat: "Add a category",
  bk_add_cat_sub: "It appears as soon as one item uses it",
  bk_your_cats: "Your categories",
  bk_new_name: "New name",
  bk_cancel_rename: "Cancel rename",
  bk_choose_cat: "Choose a category",
  bk_need_cat: "Type a category name first",
  bk_need_sup: "Type a supplier name first",
  bk_need_cat_new: "Type a new category",
};

/** Stock item detail and stock history. */
export const dt = {
  dt_sold: "Sold",
  dt_stock_in: "Stock in",
  dt_correction: "Correction",
  dt_returned: "Returned",
  dt_opening: "Opening stock",
  dt_wastage: "Wastage",
  dt_supplier: "Supplier",
  dt_supplier_unnamed: "Supplier not named",
  dt_recent_sales: "Recent sales",
  dt_stock_history: "Stock history",
  dt_stock_updated: "Stock updated",
  dt_item_deleted: "Item deleted",
  dt_delete_item: "Delete item",
  dt_keep: "Keep it",
  dt_archived: "Archived",
  dt_on_shelf: "On the shelf",
  dt_cost_value: "Cost value",
  dt_margin: "Margin",
  dt_selling_price: "Selling price",
  dt_purchase_price: "Purchase price",
  dt_value_if_sold: "Value if sold",
  dt_warn_below: "Warn at or below",
  dt_no_supplier: "No supplier recorded. Add one while editing this item.",
  dt_not_sold: "Not sold yet.",
  dt_no_moves: "No movements recorded yet.",
  dt_adjust_stock: "Adjust stock",
  dt_edit: "Edit",
  dt_no_sku: "No SKU",
  dt_never: "Never",
  dt_delete_named: "Delete {name}",
  dt_profit_per: "Profit per {unit}",
};

/** Stock item editor. */
export const ed = {
  ed_scanned: "Scanned. Tap the product to fill in the form.",
  ed_image_failed: "Could not read that image. Try another photo.",
  ed_name_required: "Give the item a name.",
  ed_price_required: "Selling price must be more than zero.",
  ed_add_item: "Add item",
  ed_find_hint: "Find a product by name or barcode",
  ed_scan_barcode: "Scan barcode",
  ed_no_brand: "No brand or size given",
  ed_packaged: "Packaged",
  ed_packaged_sub: "Sealed packets with a barcode",
  ed_loose: "Loose / open",
  ed_loose_sub: "Sold by weight or measure",
  ed_example_loose: "e.g. Basmati rice, loose",
  ed_example_pack: "e.g. Salt 1 kg packet",
  ed_change_photo: "Change photo",
  ed_add_photo: "Add photo",
  ed_remove_photo: "Remove photo",
};

/** List export for Excel and Tally. */
export const exp = {
  exp_title: "Export",
  exp_sub: "Download this list to open in Excel or load into Tally.",
  exp_empty: "Nothing to export in this list yet.",
  exp_tally_tip: "In Tally: Gateway of Tally → Import → Masters, then pick the XML file.",
};

/** Spreadsheet import. */
export const imp = {
  imp_sub: "From Excel, CSV, Tally, Busy, Marg or Vyapar.",
  imp_template: "Template",
  imp_drop_title: "Drop your file here",
  imp_drop_active: "Let go to upload",
  imp_drop_or: "or",
  imp_choose_file: "Choose file",
  imp_drop_formats: "Excel (.xlsx, .xls) or CSV",
  imp_tally_tip:
    "From Tally: open the report, press Alt+E and export to Excel. Title rows and totals are skipped for you.",
  imp_template_hint: "No file yet? Download the template, fill it in and drop it here.",
  imp_title: "Import & export",
  imp_update_hint: "Tap a row marked update to see exactly what changes.",
  imp_no_change: "Nothing changes: the file has the same details as the app.",
  imp_skip_note: '"Skip existing" is on, so these changes will not be made.',
};

/** Inventory overview. */
export const iv = {
  iv_title: "Inventory",
  iv_recent: "Recent",
  iv_lowest: "Lowest",
  iv_value: "Value",
  iv_margin: "Margin",
  iv_none_tracked: "Nothing tracked yet",
  iv_stock_value: "Stock at cost",
  iv_if_retail: "If sold at retail",
  iv_low_stock: "Low stock",
  iv_out_stock: "Out of stock",
  iv_reorder_tip: "Reorder before you run out.",
  iv_archived: "Archived",
  iv_sort_order: "Change sort order",
  iv_restore: "Restore",
  iv_archive: "Archive",
  iv_nothing_matches: "Nothing matches",
  iv_no_items: "No items yet",
};

/** Stock adjustment. */
export const mv = {
  mv_after: "After this change the shelf will hold",
  mv_save: "Save adjustment",
  mv_note_optional: "Note (optional)",
  mv_note_ph: "New sack from supplier",
  mv_stock_in: "Stock in",
  mv_saved: "Stock updated",
};
